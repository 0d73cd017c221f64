/**
 * How subtitles move, for the editor's stage and for exported videos. The look of a cue depends only on the cue
 * and the time.
 */
import { clamp } from '@/lib/numbers';
import { type MvSubtitle, SHORTEST_CUE_SECONDS } from './subtitles';

/** How long a plain line fades and rises, as shares of its duration. */
const FADE_SHARE = 0.08;
const RISE_SHARE = 0.18;
const BACK_OVERSHOOT = 1.70158;
const FNV_OFFSET_BASIS = 2166136261;
const FNV_PRIME = 16777619;
const MULBERRY_INCREMENT = 1831565813;

const clampUnit = (value: number): number => clamp(value, 0, 1);

export const cueProgress = ({ start, end }: MvSubtitle, time: number): number =>
  clampUnit((time - start) / Math.max(SHORTEST_CUE_SECONDS, end - start));

/** The part of its duration in which a cue is completely visible, whatever its effect. */
const WHOLE = { from: 0.62, to: 0.82 };

/** The nearest time at which the cue is completely visible. */
export const wholeCueTime = ({ start, end }: MvSubtitle, time: number): number =>
  clamp(time, start + WHOLE.from * (end - start), start + WHOLE.to * (end - start));

export function smoothStep(from: number, to: number, value: number): number {
  const share = clampUnit((value - from) / Math.max(0.0001, to - from));
  return share * share * (3 - 2 * share);
}

export function easeOutBack(value: number): number {
  const rest = clampUnit(value) - 1;
  return 1 + (BACK_OVERSHOOT + 1) * rest ** 3 + BACK_OVERSHOOT * rest ** 2;
}

/**
 * A pseudo-random number from 0 to 1 that is always the same for the same glyph: FNV-1a over code points,
 * with the final mixing of mulberry32.
 */
export function glyphHash(text: string, index: number, channel: number): number {
  let hash = FNV_OFFSET_BASIS ^ channel;
  for (const character of `${text}:${index}`) hash = Math.imul(hash ^ character.codePointAt(0)!, FNV_PRIME);
  hash = (hash + MULBERRY_INCREMENT) | 0;
  hash = Math.imul(hash ^ (hash >>> 15), hash | 1);
  hash ^= hash + Math.imul(hash ^ (hash >>> 7), hash | 61);
  return ((hash ^ (hash >>> 14)) >>> 0) / 2 ** 32;
}

/** Sharp peaks on 2 to 8 beats, spread evenly from 0.16 to 0.78 of the cue. */
export function impactPulse(progress: number, density: number): number {
  const count = 2 + Math.round(6 * density);
  const beats = Array.from({ length: count }, (_, index) => 0.16 + (index * 0.62) / (count - 1));
  return Math.max(...beats.map((beat) => Math.exp(-72 * Math.abs(progress - beat))));
}

/**
 * How far a glyph has appeared. The first one enters between `from` and `to`, the last at most 0.32 of the
 * cue later.
 */
export function glyphReveal(
  progress: number,
  index: number,
  count: number,
  from: number,
  to: number,
): number {
  const delay = index * Math.min(0.045, 0.32 / Math.max(1, count - 1));
  return smoothStep(from + delay, to + delay, progress);
}

/** Spaces become no-break spaces, because those keep their width in a box of their own. */
export const splitGlyphs = (text: string): string[] => [...text.replaceAll(' ', '\u00a0')];

export function mixHexColor(from: string, to: string, amount: number): string {
  const channels = [1, 3, 5].map((offset) => {
    const channel = (color: string) => Number.parseInt(color.slice(offset, offset + 2), 16);
    const mixed = Math.round(channel(from) + (channel(to) - channel(from)) * clampUnit(amount));
    return mixed.toString(16).padStart(2, '0');
  });
  return `#${channels.join('')}`;
}

export const artFade = (progress: number): number => 1 - smoothStep(0.82, 0.98, progress);

/** How a cue without an art effect looks at the given time. */
export function plainMotion(cue: MvSubtitle, time: number) {
  const progress = cueProgress(cue, time);
  return {
    progress,
    opacity: Math.min(1, progress / FADE_SHARE, (1 - progress) / FADE_SHARE),
    /** How far the line still is below its place, in pixels of the stage. */
    drop: cue.effect === 'rise' ? (1 - clampUnit(progress / RISE_SHARE)) * 24 : 0,
    scale: cue.effect === 'pop' ? 0.84 + 0.16 * clampUnit(progress / 0.15) : 1,
  };
}

/** When a cue moves: while it appears and while it goes, or all the time. */
export function movingParts({ start, end, effect, art_effect }: MvSubtitle) {
  const isArt = art_effect !== 'none';
  if (isArt ? art_effect === 'impact' || art_effect === 'glitch' : effect === 'karaoke')
    return [{ start, end }];
  const timeOf = (share: number) => start + share * (end - start);
  const appearing = isArt ? WHOLE.from : effect === 'fade' ? FADE_SHARE : RISE_SHARE;
  return [
    { start, end: timeOf(appearing) },
    { start: timeOf(isArt ? WHOLE.to : 1 - FADE_SHARE), end },
  ];
}
