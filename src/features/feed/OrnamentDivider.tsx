import './OrnamentDivider.css';

export function OrnamentDivider() {
  return (
    <div className="ornament-divider" aria-hidden="true">
      ✦
    </div>
  );
}
