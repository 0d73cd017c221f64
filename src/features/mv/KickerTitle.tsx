import './KickerTitle.css';

/** A dialog's title with a small line above it that names the context. */
export function KickerTitle({ kicker, title }: { kicker: string; title: string }) {
  return (
    <span className="ai-mv-kicker-title">
      <small className="ai-mv-kicker">{kicker}</small> {title}
    </span>
  );
}
