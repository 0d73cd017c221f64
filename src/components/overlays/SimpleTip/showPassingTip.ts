import { createElement } from '@/lib/dom/createElement';
import './SimpleTip.css';

const SHOWN_MS = 2000;

/** Shows a toast that stays when the user leaves the page. The returned function removes it earlier. */
export function showPassingTip(message: string, shownMs = SHOWN_MS): () => void {
  const tip = createElement('div', 'simple-tip');
  tip.setAttribute('role', 'status');
  tip.textContent = message;
  document.body.append(tip);
  const remove = () => tip.remove();
  setTimeout(remove, shownMs);
  return remove;
}
