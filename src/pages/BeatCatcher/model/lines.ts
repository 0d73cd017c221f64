type SuspectReason =
  'reason_proxy' | 'reason_too_close' | 'reason_out_order' | 'reason_too_far' | 'reason_missed';

/** Times are seconds of the song. */
export interface BeatLine {
  text: string;
  /** A marker such as "[Chorus]"; it is never timed by taps. */
  section: boolean;
  captureTime: number | null;
  /** The captured time, until polishing replaces it. */
  time: number | null;
  confirmed: boolean;
  /** Caught automatically, not by the player. */
  auto: boolean;
  /** The time is final and takes no global offset. */
  audited: boolean;
  locked: boolean;
  suspect: boolean;
  reason: SuspectReason | '';
  /** The best verdict that the line was locked with, in stars. */
  conf: number;
}

export const untimedLine = (text: string): BeatLine => ({
  text,
  section: /^\[.+\]$/.test(text),
  captureTime: null,
  time: null,
  confirmed: false,
  auto: false,
  audited: false,
  locked: false,
  suspect: false,
  reason: '',
  conf: 0,
});

export const parseBeatLines = (text: string): BeatLine[] =>
  text
    .split('\n')
    .map((piece) => piece.trim())
    .filter(Boolean)
    .map(untimedLine);

export const isLyric = (line: BeatLine): boolean => !line.section;
export const isUnlockedLyric = (line: BeatLine): boolean => !line.section && !line.locked;
export const plainText = (line: BeatLine): string => (line.section ? line.text.slice(1, -1) : line.text);

/** The nearest lyric line beyond `index`; without one, the first index outside the list. */
export function stepToLyric(lines: BeatLine[], index: number, direction: 1 | -1): number {
  let next = index + direction;
  while (lines[next]?.section) next += direction;
  return next;
}

export const firstLyric = (lines: BeatLine[]): number => stepToLyric(lines, -1, 1);

export const patchLine = (lines: BeatLine[], index: number, patch: Partial<BeatLine>): BeatLine[] =>
  lines.map((line, at) => (at === index ? { ...line, ...patch } : line));

export function countLines(lines: BeatLine[]) {
  const lyrics = lines.filter(isLyric).length;
  const locked = lines.filter((line) => line.locked).length;
  return { lyrics, locked, sections: lines.length - lyrics, syncRate: lyrics ? locked / lyrics : 0 };
}
