import { BackButton } from '../BackButton/BackButton';
import './BackBar.css';

/** The header of a page without the app's frame: a back button and a title. */
export const BackBar = ({ backLabel, title }: { backLabel: string; title: string }) => (
  <header className="back-bar">
    <BackButton label={backLabel} title={backLabel} icon="←" />
    <h1>{title}</h1>
  </header>
);
