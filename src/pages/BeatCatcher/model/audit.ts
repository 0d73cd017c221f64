import type { BeatLine } from './lines';

const MIN_GAP_SECONDS = 0.55;
const LONG_GAP_SECONDS = 9;
const LONG_GAP_MEDIANS = 2.6;
const DEFAULT_MEDIAN_SECONDS = 3;

/** Marks, in place, the lines whose captured times look wrong. */
export function flagSuspectLines(lines: BeatLine[]): void {
  const timed = lines.filter((line) => !line.section && line.time !== null);
  const gaps = timed.slice(1).map((line, index) => line.time! - timed[index]!.time!);
  const median = [...gaps].sort((a, b) => a - b)[Math.floor(gaps.length / 2)] ?? DEFAULT_MEDIAN_SECONDS;
  const longGap = median > 0 ? Math.max(LONG_GAP_MEDIANS * median, LONG_GAP_SECONDS) : Infinity;

  function reasonOf(line: BeatLine): BeatLine['reason'] {
    if (line.section) return '';
    if (line.time === null) return 'reason_missed';
    if (line.locked) return '';
    if (line.auto) return 'reason_proxy';
    const position = timed.indexOf(line);
    const [previous, next] = [gaps[position - 1], gaps[position]];
    if (next !== undefined && next < MIN_GAP_SECONDS) return 'reason_too_close';
    if (previous !== undefined && previous <= 0) return 'reason_out_order';
    return next !== undefined && next > longGap ? 'reason_too_far' : '';
  }

  for (const line of lines) {
    line.reason = reasonOf(line);
    line.suspect = line.reason !== '';
  }
}
