import { succeeds } from '../async/succeeds';

/**
 * Copies a text to the clipboard; throws where that isn't possible. Safari allows it only within a tap: a text that
 * must be requested first is passed as a promise.
 */
export async function copyToClipboard(text: string | Promise<string>): Promise<void> {
  try {
    if (typeof text === 'string') await navigator.clipboard.writeText(text);
    else await navigator.clipboard.write([textItem(text)]);
  } catch {
    // Pages without TLS have no clipboard API, and some web views refuse it; `execCommand` works there.
    if (!copyByField(await text)) throw new Error('Clipboard is unavailable');
  }
}

function textItem(text: Promise<string>): ClipboardItem {
  const blob = text.then((value) => new Blob([value], { type: 'text/plain' }));
  // A clipboard that refuses doesn't wait for the text, which then may fail unheard.
  blob.catch(() => {});
  return new ClipboardItem({ 'text/plain': blob });
}

/** The same, but returns whether it worked. */
export const copyTextToClipboard = (text: string | Promise<string>): Promise<boolean> =>
  succeeds(copyToClipboard(text));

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
