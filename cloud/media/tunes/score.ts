import type { Drum } from './drums';
import type { Instrument } from './instruments';
import type { TuneStyle } from './style';

/** Times and lengths are in seconds. */
export type Sound = { at: number; gain: number } & (
  | { drum: Drum }
  | { instrument: Instrument; pitches: number[]; length: number }
);

/** What all parts of a song share. A position is a bar and a sixteenth in it. */
export interface Score {
  style: TuneStyle;
  /** The pitch of the key's first step, below the middle of the piano. */
  key: number;
  stroke(bar: number, step: number, drum: Drum, gain: number): Sound;
  note(
    bar: number,
    step: number,
    instrument: Instrument,
    pitches: number[],
    steps: number,
    gain: number,
  ): Sound;
}

export function createScore(style: TuneStyle, key: number): Score {
  const { bpm, barSteps, groove } = style;
  const stepSeconds = 60 / bpm / 4;
  const { every, by } = groove.swing ?? { every: 2, by: 0 };
  const timeOf = (bar: number, step: number) =>
    (bar * barSteps + step + (step % every === every / 2 ? by : 0)) * stepSeconds;
  return {
    style,
    key,
    stroke: (bar, step, drum, gain) => ({ at: timeOf(bar, step), drum, gain }),
    note: (bar, step, instrument, pitches, steps, gain) => ({
      at: timeOf(bar, step),
      instrument,
      pitches,
      length: steps * stepSeconds,
      gain,
    }),
  };
}

/** The marks in the pattern of a bar, each with the steps until the next mark. */
export function marksIn(pattern: string, barSteps: number) {
  const marks = [...pattern.slice(0, barSteps)].flatMap((mark, step) => (mark === '.' ? [] : { mark, step }));
  return marks.map(({ mark, step }, index) => ({
    mark,
    step,
    length: (marks[index + 1]?.step ?? barSteps) - step,
  }));
}
