import { succeeds } from '../async/succeeds';

/** Copies a text to the clipboard; throws where that isn't possible. */
export async function copyToClipboard(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text);
  } catch {
    // Pages without TLS have no clipboard API, and some web views refuse it; `execCommand` works there.
    if (!copyByField(text)) throw new Error('Clipboard is unavailable');
  }
}

/** The same, but returns whether it worked. */
export const copyTextToClipboard = (text: string): Promise<boolean> => succeeds(copyToClipboard(text));

function copyByField(text: string): boolean {
  const focused = document.activeElement;
  const field = document.createElement('textarea');
  field.value = text;
  field.readOnly = true;
  field.style.cssText = 'position:fixed;top:0;left:0;opacity:0';
  document.body.append(field);
  try {
    field.select();
    field.setSelectionRange(0, text.length);
    return document.execCommand('copy');
  } catch {
    return false;
  } finally {
    field.remove();
    if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
  }
}
