import { isRecord, type JsonRecord } from '../values';

/** Messages between a page and the document in its frame. Both must have the same origin. */
export interface FrameMessage extends JsonRecord {
  type: string;
}

export const isFramed = (): boolean => window.parent !== window;

export function postToWindow(target: Window | null | undefined, message: FrameMessage): void {
  target?.postMessage(message, window.location.origin);
}

/** Receives messages only from this sender and the page's own origin. Returns a cleanup function. */
export function onWindowMessage(
  sender: () => Window | null | undefined,
  listener: (message: FrameMessage) => void,
): () => void {
  function receive({ origin, source, data }: MessageEvent<unknown>): void {
    if (origin !== window.location.origin || !source || source !== sender()) return;
    if (isRecord(data) && typeof data.type === 'string') listener({ ...data, type: data.type });
  }
  window.addEventListener('message', receive);
  return () => window.removeEventListener('message', receive);
}

/** Does nothing at top level. */
export function postToParent(message: FrameMessage): void {
  if (isFramed()) postToWindow(window.parent, message);
}

export const onParentMessage = (listener: (message: FrameMessage) => void): (() => void) =>
  onWindowMessage(() => window.parent, listener);
