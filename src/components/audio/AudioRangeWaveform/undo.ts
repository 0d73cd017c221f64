import { type AudioRange, sameRange } from './range';

/** What an undo restores: the range and the visible section of the waveform. */
export interface WaveformUndoEntry {
  range: AudioRange;
  /** Pixels per second. */
  zoom: number;
  /** The time at the middle of the view. */
  scrollTime: number;
}

const MAX_ENTRIES = 5;

const sameView = (a: WaveformUndoEntry, b: WaveformUndoEntry): boolean =>
  sameRange(a.range, b.range) && Math.abs(a.zoom - b.zoom) < 0.01;

/** The stack with the state before a change added, unless nothing has changed. */
export function pushUndo(
  stack: WaveformUndoEntry[],
  before: WaveformUndoEntry,
  now: WaveformUndoEntry,
): WaveformUndoEntry[] {
  const top = stack.at(-1);
  if (sameView(before, now) || (top && sameView(before, top))) return stack;
  return [...stack, before].slice(-MAX_ENTRIES);
}
