import { createStore } from 'zustand/vanilla';

/** Why something paid waits for the connection: its request was never sent, or an answer was lost. */
type LineWait = 'notSent' | 'unanswered';

/** The paid requests and followed jobs that wait for the connection. The app shows a notice while there are any. */
export const lineWaits = createStore<ReadonlyMap<unknown, LineWait>>(() => new Map());

/** `key` identifies the request or job. */
export function setLineWait(key: unknown, wait: LineWait | null): void {
  const waits = new Map(lineWaits.getState());
  if (wait) waits.set(key, wait);
  else if (!waits.delete(key)) return;
  lineWaits.setState(waits, true);
}
