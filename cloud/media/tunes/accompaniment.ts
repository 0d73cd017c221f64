import type { Drum } from './drums';
import { bassOf, compOf } from './genres';
import { semitonesOf } from './harmony';
import { isPlucked } from './instruments';
import { marksIn, type Score, type Sound } from './score';
import type { Section } from './sections';
import type { TuneStyle } from './style';

/** Plucked and short chords sound only briefly, so they are played louder than held ones. */
const GAINS = { drums: 1.05, bass: 0.44, plucked: 0.31, held: 0.14, layer: 0.08 };
const HELD = 'x...............';
const HELD_ROOT = '0...............';
const FILL = '..........o.xoxx';
const SHORT_STEPS = 1.4;

export function playDrums({ style, stroke }: Score, section: Section, bar: number): Sound[] {
  const { kind, firstBar, bars } = section;
  if (kind === 'outro' || (kind === 'intro' && bar < firstBar + bars / 2)) return [];
  const gainOf = (mark: string) => GAINS.drums * (mark === 'x' ? 1 : 0.45);
  const pattern = (drum: Drum, marks: string) =>
    marksIn(marks, style.barSteps).map(({ mark, step }) => stroke(bar, step, drum, gainOf(mark)));

  const isLight = kind === 'intro' || kind === 'bridge';
  const isFilled = bars >= 4 && bar === firstBar + bars - 1;
  const hasCrash = kind === 'chorus' && bar === firstBar && 'kick' in style.groove.drums;
  return [
    ...(Object.entries(style.groove.drums) as [Drum, string][])
      .filter(([drum]) => !isLight || drum !== 'kick')
      .flatMap(([drum, marks]) => pattern(drum, marks)),
    ...(isFilled ? pattern('tom', FILL) : []),
    ...(hasCrash ? [stroke(bar, 0, 'crash', GAINS.drums * 0.6)] : []),
  ];
}

/** Transposes a pitch by octaves into the octave above `lowest`. */
const fold = (pitch: number, lowest: number): number => lowest + ((((pitch - lowest) % 12) + 12) % 12);

export function playBass({ style, key, note }: Score, { kind }: Section, bar: number, root: number): Sound[] {
  const { genre, scale, barSteps } = style;
  const isCalm = kind === 'intro' || kind === 'outro';
  return marksIn(isCalm ? HELD_ROOT : bassOf(genre), barSteps)
    .filter(({ mark }) => mark !== '-')
    .map(({ mark, step, length }) => {
      const lowest = mark === '7' ? 43 : 31;
      const pitch = fold(key + semitonesOf(scale, root + Number(mark)), lowest);
      return note(bar, step, genre.bass[0], [pitch], length, GAINS.bass);
    });
}

function chordOn(root: number, { scale, genre, chords }: TuneStyle): number[] {
  const above = (step: number) => semitonesOf(scale, root + step);
  // Blues uses dominant seventh chords, whatever the scale.
  if (scale === 'blues') return [0, 4, 7, 10].map((interval) => above(0) + interval);
  if (chords === 'eguitar') return [above(0), above(4)];
  return [0, 2, 4, ...(genre.chords[2] ? [6] : [])].map(above);
}

export function playChords(score: Score, { kind }: Section, bar: number, root: number): Sound[] {
  const { style, key, note } = score;
  const { barSteps, chords, genre, parts } = style;
  const chord = chordOn(root, style).map((above) => fold(key + above, key + 7));
  const octaveAbove = chord.map((pitch) => pitch + 12);
  const isHeld = kind === 'outro' || kind === 'bridge';
  const isFull = kind === 'chorus' && parts.length > 1;
  return [
    ...marksIn(isHeld ? HELD : compOf(genre), barSteps).map(({ mark, step, length }, index) => {
      const touch = isPlucked(chords) || mark === 's' ? GAINS.plucked : GAINS.held;
      const gain = touch * (mark === 'a' ? 1.7 : 1) * (step % 8 === 0 ? 1 : 0.8);
      const played = mark === 'a' ? [chord[index % chord.length]!] : chord;
      const steps = mark === 's' ? SHORT_STEPS : length;
      return note(bar, step, chords, played, steps, gain);
    }),
    ...(isFull ? [note(bar, 0, 'strings', octaveAbove, barSteps, GAINS.layer)] : []),
  ];
}
