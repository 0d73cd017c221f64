import { clamp } from '@/lib/numbers';
import { isTime, type LyricLine } from './lyricLines';

/** When a line is sung, and the range that selects it, which adds a small margin. In seconds. */
export interface LyricWindow {
  contentStart: number;
  /** Null if the lyrics don't contain it. */
  contentEnd: number | null;
  start: number;
  end: number;
}

type Content = Pick<LyricWindow, 'contentStart' | 'contentEnd'>;

const EDGE_PADDING_SECONDS = 0.4;
const MAX_BOUNDARY_PADDING_SECONDS = 0.8;
const MIDPOINT_GAP_LIMIT_SECONDS = 2;

const toWholeMilliseconds = (seconds: number): number => Math.round(seconds * 1000) / 1000;

const normalized = (text: string): string => text.toLocaleLowerCase().replace(/[^\p{L}\p{N}]/gu, '');

/** Word timings are more exact than the line's, but only the first word of the line gives its start. */
function lyricContentStart({ time, text, words = [] }: LyricLine): number {
  const line = normalized(text);
  const opening = words.find((word) => {
    const letters = normalized(word.text);
    return isTime(word.start) && letters !== '' && line.startsWith(letters);
  });
  return opening?.start ?? time ?? 0;
}

function lyricContentEnd({ time, endTime, words = [] }: LyricLine, start: number): number | null {
  const ends = [endTime ?? time ?? 0, ...words.map(({ end }) => end ?? 0)].filter(
    (end) => isTime(end) && end > start,
  );
  return ends.length > 0 ? Math.max(...ends) : null;
}

/** Where the earlier window ends and the later one begins. */
function lyricWindowBoundary({ contentEnd: end }: Content, { contentStart: next }: Content) {
  if (end === null) return { left: next, right: next };
  const gap = toWholeMilliseconds(next - end);
  if (gap < 0) return { left: end + EDGE_PADDING_SECONDS, right: next - EDGE_PADDING_SECONDS };
  if (gap <= MIDPOINT_GAP_LIMIT_SECONDS) return { left: (end + next) / 2, right: (end + next) / 2 };
  return { left: end + MAX_BOUNDARY_PADDING_SECONDS, right: next - MAX_BOUNDARY_PADDING_SECONDS };
}

/** One window for each timed line, in the order of singing. Windows that are close share their boundary. */
export function buildLyricWindows(lines: readonly LyricLine[], duration: number): LyricWindow[] {
  const songEnd = isTime(duration) ? duration : 0;
  const contents = lines
    .map((line): Content => {
      const contentStart = lyricContentStart(line);
      return { contentStart, contentEnd: lyricContentEnd(line, contentStart) };
    })
    .sort((a, b) => a.contentStart - b.contentStart);

  return contents.map((content, index) => {
    const [previous, next] = [contents[index - 1], contents[index + 1]];
    const from = previous
      ? lyricWindowBoundary(previous, content).right
      : content.contentStart - EDGE_PADDING_SECONDS;
    const to = next
      ? lyricWindowBoundary(content, next).left
      : (content.contentEnd ?? songEnd) + EDGE_PADDING_SECONDS;
    const start = clamp(from, 0, songEnd);
    return {
      ...content,
      start: toWholeMilliseconds(start),
      end: toWholeMilliseconds(clamp(to, start, songEnd)),
    };
  });
}

/** The indices of the windows that overlap the open range. */
export function windowsInRange(windows: readonly LyricWindow[], start: number, end: number): number[] {
  if (!Number.isFinite(start) || !Number.isFinite(end) || end <= start) return [];
  return windows.flatMap((span, index) => (span.start < end && span.end > start ? [index] : []));
}
