import { BackButton } from '../BackButton/BackButton';
import './BackBar.css';

/** The top of a page that lays out its own edges: a step back in the history, and a title. */
export const BackBar = ({ backLabel, title }: { backLabel: string; title: string }) => (
  <header className="back-bar">
    <BackButton label={backLabel} title={backLabel} icon="←" />
    <h1>{title}</h1>
  </header>
);
