import { useNavigate } from 'react-router';
import './BackBar.css';

/** The top of a page that lays out its own edges: a step back in the history, and a title. */
export function BackBar({ backLabel, title }: { backLabel: string; title: string }) {
  const navigate = useNavigate();
  return (
    <header className="back-bar">
      <button
        type="button"
        className="icon-button"
        title={backLabel}
        aria-label={backLabel}
        onClick={() => navigate(-1)}
      >
        ←
      </button>
      <h1>{title}</h1>
    </header>
  );
}
