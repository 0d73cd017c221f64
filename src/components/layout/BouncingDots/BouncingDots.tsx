import './BouncingDots.css';

/** Stands where a list is loading. */
export function BouncingDots({ label }: { label: string }) {
  return (
    <div className="bouncing-dots" role="status" aria-label={label}>
      <span />
      <span />
      <span />
    </div>
  );
}
