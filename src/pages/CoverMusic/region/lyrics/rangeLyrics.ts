import type { AudioRange } from '@/components/audio/AudioRangeWaveform/range';
import type { AudioSource } from '@/components/audio/AudioSourcePicker/source';
import { parseLyricLines } from './lyricLines';
import { buildLyricWindows, windowsInRange } from './lyricWindows';

export interface RangeLyricLine {
  /** Distinguishes repeated lines, and stays the same when the range changes. */
  key: string;
  text: string;
}

export function lyricLinesInRange(
  source: Pick<AudioSource, 'lyrics' | 'timedLyrics'> | null,
  { start, end, duration }: AudioRange,
): RangeLyricLine[] {
  const { lines, timed } = parseLyricLines(source?.lyrics, source?.timedLyrics);
  const windows = timed ? buildLyricWindows(lines, duration) : [];
  return windowsInRange(windows, start, end).map((index) => {
    const { text } = lines[index]!;
    return { key: `${index}:${windows[index]!.contentStart}:${text}`, text };
  });
}

/** The place next to the nearest neighbouring line that is in the text, or else at its end. */
function insertionIndex(lines: string[], sung: string[], position: number): number {
  const isPresent = (text: string) => lines.includes(text);
  const earlier = sung.slice(0, position).reverse().find(isPresent);
  if (earlier !== undefined) return lines.lastIndexOf(earlier) + 1;
  const later = sung.slice(position + 1).find(isPresent);
  return later === undefined ? lines.length : lines.indexOf(later);
}

/** Removes the lines that left the range and inserts those that entered it. The user's own lines are kept. */
export function mergeRangeLyrics(
  text: string,
  previous: readonly RangeLyricLine[],
  current: readonly RangeLyricLine[],
): string {
  const lines = text ? text.split(/\r\n?|\n/) : [];
  for (const line of previous) {
    if (!current.some(({ key }) => key === line.key)) removeFirst(lines, line.text);
  }

  const unclaimed = [...lines];
  const sung = current.map((line) => line.text);
  for (const [position, line] of sung.entries()) {
    // A line that was in the range before, but is missing from the text, was rewritten by the user.
    const isNew = !previous.some(({ key }) => key === current[position]!.key);
    if (!removeFirst(unclaimed, line) && isNew) lines.splice(insertionIndex(lines, sung, position), 0, line);
  }
  return lines.join('\n').replace(/^\n+|\n+$/g, '');
}

function removeFirst(lines: string[], text: string): boolean {
  const index = lines.indexOf(text);
  if (index >= 0) lines.splice(index, 1);
  return index >= 0;
}
