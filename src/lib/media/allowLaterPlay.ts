/**
 * Call this within a tap for an element that is to play later than some seconds after it, such as a sound that
 * has yet to arrive. Phones refuse that to an element which no tap has ever loaded or started; in Low Power Mode,
 * iPhones refuse it to silent videos as well.
 */
export function allowLaterPlay(element: HTMLMediaElement): void {
  if (!element.src) {
    element.load();
    return;
  }
  // Unlike `load()`, this keeps what has been loaded. The pause rejects the promise.
  element.play().catch(() => {});
  element.pause();
}
