/*
 * Shows a status text, or nothing at all when it is empty.
 */
import './StatusLine.css';

export function StatusLine({ text, busy }: { text: string; busy: boolean }) {
  if (!text) return null;
  return (
    <p className="mixer-status" role="status" data-busy={busy}>
      {text}
    </p>
  );
}
