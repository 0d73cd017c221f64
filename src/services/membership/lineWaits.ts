import { createStore } from 'zustand/vanilla';

/** Why a paid request waits for the connection: it was never sent, or its answer was lost. */
type LineWait = 'notSent' | 'unanswered';

/** The paid requests that wait for the connection. The app shows a notice while there are any. */
export const lineWaits = createStore<ReadonlyMap<string, LineWait>>(() => new Map());

export function setLineWait(requestId: string, wait: LineWait | null): void {
  const waits = new Map(lineWaits.getState());
  if (wait) waits.set(requestId, wait);
  else if (!waits.delete(requestId)) return;
  lineWaits.setState(waits, true);
}
