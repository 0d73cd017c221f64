/*
 * Shows a notice in the user's language with one button that leads back. The texts come from
 * `placeholderTexts` and not from the translation files, so `text` picks the language itself and
 * falls back to `zh-CN`.
 */
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { placeholderTexts } from './texts';
import './Placeholder.css';

/** Stands on the paths whose pages aren't built yet. */
export default function Placeholder() {
  const { i18n } = useTranslation();
  const navigate = useNavigate();
  // React Router gives the entry on which the app was opened the key `default`. Going back from
  // there would leave the app or do nothing, so the button goes to the splash page instead.
  const isFirstEntry = useLocation().key === 'default';
  const text = (entry: Record<string, string>) => entry[i18n.language] ?? entry['zh-CN'];

  return (
    <main className="placeholder">
      <svg width="72" height="72" viewBox="0 0 72 72" fill="none" stroke="currentColor" aria-hidden="true">
        <circle cx="36" cy="36" r="30" strokeDasharray="2 7" strokeLinecap="round" />
        <path d="M12 38c6-14 10-14 16 0s10 14 16 0 10-14 16 0" strokeWidth="1.6" strokeLinecap="round" />
      </svg>
      <h1>{text(placeholderTexts.title)}</h1>
      <p>{text(placeholderTexts.message)}</p>
      <button
        type="button"
        className="button"
        onClick={() => (isFirstEntry ? navigate('/splash', { replace: true }) : navigate(-1))}
      >
        {text(placeholderTexts.back)}
      </button>
    </main>
  );
}
