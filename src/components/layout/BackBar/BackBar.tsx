import { usePageBack } from '../usePageBack';
import './BackBar.css';

/** The top of a page that lays out its own edges: a step back in the history, and a title. */
export function BackBar({ backLabel, title }: { backLabel: string; title: string }) {
  const goBack = usePageBack();
  return (
    <header className="back-bar">
      <button type="button" className="icon-button" title={backLabel} aria-label={backLabel} onClick={goBack}>
        ←
      </button>
      <h1>{title}</h1>
    </header>
  );
}
