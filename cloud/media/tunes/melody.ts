import { isMelodic, type ScaleName } from './harmony';

export interface MelodyNote {
  /** In sixteenths from the start of the melody. */
  at: number;
  length: number;
  /** Up or down the scale from the key. */
  step: number;
}

const PHRASE_BARS = 2;
/** The phrases of a verse or refrain: the third differs, and the last one ends on the key note. */
const PHRASES = [0, 0, 1, 0];
/** Rhythms of the first bar, and of the second, which ends with a rest. */
const OPENINGS = [
  'x.x.x...x.x.x...',
  'x..x..x.x...x...',
  '..x.x.x.x...x.x.',
  'x...x.x.x..x..x.',
  'x...x...x.x.x...',
];
const ENDINGS = ['x...x...........', 'x.x.x...........', 'x..x............', 'x...............'];

const choose = <Item>(items: readonly Item[], random: () => number): Item =>
  items[Math.floor(random() * items.length)]!;

/** A melody over eight bars in four phrases. `roots` are the chords' roots, one for each bar. */
export function composeMelody(
  roots: number[],
  scale: ScaleName,
  barSteps: number,
  centre: number,
  random: () => number,
): MelodyNote[] {
  const motifs = [0, 1].map(() => {
    const rhythm = [choose(OPENINGS, random), choose(ENDINGS, random)]
      .map((bar) => bar.slice(0, barSteps))
      .join('');
    const onsets = [...rhythm].flatMap((mark, at) => (mark === 'x' ? at : []));
    // Steps are common and leaps are rare; after a leap the melody turns back.
    const moves = onsets.map(() => choose([-1, -1, 1, 1, 1, 0, 2, -2, 3], random));
    return { onsets, moves };
  });

  return PHRASES.flatMap((motif, phrase) => {
    const { onsets, moves } = motifs[motif]!;
    let step = centre + (motif === 1 ? 2 : 0);
    return onsets.map((at, index) => {
      const root = roots[(phrase * PHRASE_BARS + Math.floor(at / barSteps)) % roots.length]!;
      const isLast = index === onsets.length - 1;
      step += index === 0 ? 0 : moves[index]!;
      if (Math.abs(step - centre) > 5) step = centre + Math.sign(step - centre) * 2;
      const isStrong = at % 8 === 0 || isLast;
      const goals = isLast && phrase === PHRASES.length - 1 ? [0] : [root, root + 2, root + 4];
      step = nearest(step, (candidate) =>
        isStrong ? goals.some((goal) => (candidate - goal) % 7 === 0) : isMelodic(scale, candidate),
      );
      const next = onsets[index + 1] ?? at + Math.round(barSteps * 0.6);
      return { at: phrase * PHRASE_BARS * barSteps + at, length: next - at, step };
    });
  });
}

function nearest(step: number, isFit: (candidate: number) => boolean): number {
  for (const distance of [0, 1, -1, 2, -2, 3, -3]) if (isFit(step + distance)) return step + distance;
  return step;
}
