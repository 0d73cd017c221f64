import './KickerTitle.css';

/** A dialog's title under a small line that tells where it belongs. */
export function KickerTitle({ kicker, title }: { kicker: string; title: string }) {
  return (
    <span className="ai-mv-kicker-title">
      <small className="ai-mv-kicker">{kicker}</small> {title}
    </span>
  );
}
