import './BouncingDots.css';

/** Shown in place of a list while it loads. */
export function BouncingDots({ label }: { label: string }) {
  return (
    <div className="bouncing-dots" role="status" aria-label={label}>
      <span />
      <span />
      <span />
    </div>
  );
}
