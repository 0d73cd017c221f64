/**
 * The animation curves of the subtitle effects. A cue's look depends only on the cue, the playhead and the
 * frame.
 */
import type { CSSProperties } from 'react';
import { clamp } from '@/lib/numbers';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { SHORTEST_CUE_SECONDS } from '../model/cueEdits';

const BACK_OVERSHOOT = 1.70158;
const FNV_OFFSET_BASIS = 2166136261;
const FNV_PRIME = 16777619;
const MULBERRY_INCREMENT = 1831565813;

const clampUnit = (value: number): number => clamp(value, 0, 1);

export const cueProgress = ({ start, end }: MvSubtitle, playhead: number): number =>
  clampUnit((playhead - start) / Math.max(SHORTEST_CUE_SECONDS, end - start));

/** The part of its duration in which a cue is completely visible, whatever its effect. */
const WHOLE = { from: 0.62, to: 0.82 };

/** The nearest time at which the cue is completely visible. */
export const wholeCueTime = ({ start, end }: MvSubtitle, playhead: number): number =>
  clamp(playhead, start + WHOLE.from * (end - start), start + WHOLE.to * (end - start));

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

const anchorStyle = (cue: MvSubtitle): CSSProperties => ({
  left: `${cue.position_x}%`,
  top: `${cue.position_y}%`,
  color: cue.color,
});

function timedEffectStyle({ effect, color }: MvSubtitle, progress: number) {
  if (effect === 'rise') return { transform: `translateY(${(1 - clampUnit(progress / 0.18)) * 24}px)` };
  if (effect === 'pop') return { transform: `scale(${0.84 + 0.16 * clampUnit(progress / 0.15)})` };
  if (effect !== 'karaoke') return {};
  const edge = `${progress * 100}%`;
  return {
    color: 'transparent',
    '--karaoke-fill': `linear-gradient(90deg, ${color} ${edge}, rgba(255, 255, 255, 0.38) ${edge})`,
  };
}

export function plainSubtitleStyle(cue: MvSubtitle, playhead: number): CSSProperties {
  const progress = cueProgress(cue, playhead);
  return {
    ...anchorStyle(cue),
    fontSize: `clamp(8px, ${cue.font_size}cqh, 72px)`,
    opacity: Math.min(1, progress / 0.08, (1 - progress) / 0.08),
    ...timedEffectStyle(cue, progress),
  };
}

/** In em, like the next one. It opens while the line appears. */
export const cinematicGap = (intensity: number, settled: number): number =>
  0.02 + settled * (0.05 + 0.25 * intensity);

export const verticalGap = (variant: number): number => 0.08 + 0.38 * variant;

const VERTICAL_LINE_HEIGHT = 0.92;
/** Half of the box's padding, and what the seal adds below. */
const VERTICAL_MARGIN = 0.45;

/** The font size of a long line is reduced so that it fits the frame, and a column stays inside it. */
export function artSubtitleBoxStyle(cue: MvSubtitle, glyphCount: number, fade: number): CSSProperties {
  const count = Math.max(1, glyphCount);
  const gaps = (count - 1) * (cue.art_effect === 'cinematic' ? cinematicGap(cue.art_intensity / 100, 1) : 0);
  const style = {
    ...anchorStyle(cue),
    fontSize: `clamp(8px, min(${cue.font_size}cqh, ${82 / (count + gaps)}cqw), 72px)`,
    opacity: fade,
  };
  if (cue.art_effect !== 'vertical') return style;
  const length = count * (VERTICAL_LINE_HEIGHT + verticalGap(cue.art_variant / 100));
  const half = `min(40cqh, ${length / 2}em) + ${VERTICAL_MARGIN}em`;
  return {
    ...style,
    fontSize: `clamp(6px, min(${cue.font_size}cqh, ${76 / count}cqh), 72px)`,
    top: `clamp(${half}, ${cue.position_y}%, 100% - (${half}))`,
  };
}
