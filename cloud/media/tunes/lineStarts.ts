import { arrange } from './arrange';
import { readStyle, tuneSeedOf } from './style';

const PHRASE_BARS = 2;

/**
 * Where the lines of a generated tune can begin, in milliseconds: first all beginnings of sung phrases, then those of
 * their second halves. None for any other URL.
 */
export function lineStarts(url: string): number[] {
  const seed = tuneSeedOf(url);
  if (!seed) return [];
  const style = readStyle(seed);
  const barSeconds = (style.barSteps * 60) / style.bpm / 4;
  const firstNotes = new Map<number, number>();
  for (const sound of arrange(seed, Number(/(\d+)\.wav/.exec(url)?.[1]), { ...style, parts: ['lead'] })) {
    if (!('pitches' in sound) || sound.instrument !== 'voice') continue;
    const bar = Math.floor(sound.at / barSeconds + 1e-6);
    firstNotes.set(bar, Math.min(sound.at, firstNotes.get(bar) ?? Infinity));
  }
  const halfOf = ([bar]: [number, number]) => bar % PHRASE_BARS;
  return [...firstNotes].sort((a, b) => halfOf(a) - halfOf(b)).map(([, at]) => Math.round(at * 1000));
}
