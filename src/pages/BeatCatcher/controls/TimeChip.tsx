import type { BeatLine } from '../model/lines';
import { formatLrcStamp } from '../model/lrc';
import { displayTime } from '../model/polish';

export function TimeChip({ line }: { line: BeatLine }) {
  const time = displayTime(line);
  return <time className="beat-stamp">{time === null ? '--:--.--' : formatLrcStamp(time)}</time>;
}
