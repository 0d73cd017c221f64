import type { BeatLine } from './lines';

/** Compensates for the player's reaction time on lines that were not polished. */
export const GLOBAL_OFFSET_MS = -150;
const SECTION_LEAD_SECONDS = 0.05;

function lrcTime({ time, audited }: BeatLine, offsetMs: number): number | null {
  if (time === null) return null;
  return Math.max(0, audited ? time : time + offsetMs / 1000);
}

export function formatLrcStamp(seconds: number): string {
  // Whole milliseconds first: 11.85 is slightly less in binary, and would lose a hundredth.
  const hundredths = Math.floor(Math.round(seconds * 1000) / 10);
  const pad = (value: number) => String(Math.floor(value)).padStart(2, '0');
  return `[${pad(hundredths / 6000)}:${pad((hundredths / 100) % 60)}.${pad(hundredths % 100)}]`;
}

export function buildLrc(lines: BeatLine[], title: string, offsetMs: number): string {
  const times = lines.map((line) => (line.section ? null : lrcTime(line, offsetMs)));
  const entries = lines.flatMap(({ text, section }, index) => {
    const time = section ? times.slice(index).find((later) => later !== null) : times[index];
    if (typeof time !== 'number') return [];
    return { text, time: section ? Math.max(0, time - SECTION_LEAD_SECONDS) : time };
  });
  entries.sort((a, b) => a.time - b.time);
  const stamped = entries.map(({ time, text }) => formatLrcStamp(time) + text);
  return [`[ti:${title}]`, '[re:BeatCatcher]', ...stamped].join('\n');
}

/** Whether a line begins before the one above it: sorted by their times, the lines would change places. */
export function runsBackwards(lines: BeatLine[], offsetMs: number): boolean {
  const times = lines.flatMap((line) => (line.section ? [] : (lrcTime(line, offsetMs) ?? [])));
  return times.some((time, index) => index > 0 && time < times[index - 1]!);
}

/** The last lyric line that has begun, or line 0. */
export const litLineAt = (lines: BeatLine[], seconds: number): number =>
  lines.reduce(
    (lit, line, index) => ((lrcTime(line, GLOBAL_OFFSET_MS) ?? Infinity) <= seconds ? index : lit),
    0,
  );
