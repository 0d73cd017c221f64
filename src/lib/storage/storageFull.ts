import { listenerList } from '../async/listeners';

/** Something that should outlive the page couldn't be written, because the device's storage is full or blocked. */
export const { subscribe: onStorageFull, notify: reportStorageFull } = listenerList();

/** How long a notice about it shows. Its text is long, and says what to do. */
export const STORAGE_NOTICE_MS = 8000;

/** Tells the user once, however many writes fail. Returns a function that stops listening. */
export function onceStorageFull(tell: () => void): () => void {
  const stop = onStorageFull(() => {
    stop();
    tell();
  });
  return stop;
}
