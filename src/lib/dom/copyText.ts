/**
 * Copies a text to the clipboard, and returns whether that worked. Safari allows it only within a tap: a text that must
 * be requested first is passed as a promise.
 */
export async function copyTextToClipboard(text: string | Promise<string>): Promise<boolean> {
  try {
    if (typeof text === 'string') await navigator.clipboard.writeText(text);
    else await navigator.clipboard.write([promisedItem(text)]);
    return true;
  } catch {
    // Older browsers take only texts, but allow that after a request, too.
    if (typeof text !== 'string') return text.then(copyTextToClipboard, () => false);
    // Pages without TLS have no clipboard API, and some web views refuse it; `execCommand` works there.
    return copyByField(text);
  }
}

function promisedItem(text: Promise<string>): ClipboardItem {
  const blob = text.then((value) => new Blob([value], { type: 'text/plain' }));
  // A clipboard that refuses doesn't wait for the text, which then may fail unheard.
  blob.catch(() => {});
  return new ClipboardItem({ 'text/plain': blob });
}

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
