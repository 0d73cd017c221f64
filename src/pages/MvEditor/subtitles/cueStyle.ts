import type { CSSProperties } from 'react';
import { breakAtSpaces } from '@/services/mv/model/timeline/lineBreaks';
import {
  type ArtFrame,
  COLUMN_MARGIN,
  columnLength,
  fittingFontSize,
} from '@/services/mv/model/timeline/subtitleArt';
import { plainMotion } from '@/services/mv/model/timeline/subtitleMotion';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';

/** As in the style sheet. */
const MAX_WIDTH = 0.9;
const PADDING_EM = 0.36;

/** About the width of a letter. */
const widthEm = (letter: string): number => (letter === ' ' ? 0.25 : letter < '\u2e80' ? 0.55 : 1);

const anchorStyle = (cue: MvSubtitle): CSSProperties => ({
  left: `${cue.position_x}%`,
  top: `${cue.position_y}%`,
  color: cue.color,
});

function timedEffectStyle({ effect, color }: MvSubtitle, motion: ReturnType<typeof plainMotion>) {
  if (effect === 'rise') return { transform: `translateY(${motion.drop}px)` };
  if (effect === 'pop') return { transform: `scale(${motion.scale})` };
  if (effect !== 'karaoke') return {};
  const edge = `${motion.progress * 100}%`;
  return {
    color: 'transparent',
    '--karaoke-fill': `linear-gradient(90deg, ${color} ${edge}, rgba(255, 255, 255, 0.38) ${edge})`,
  };
}

/** The text with its line breaks in a frame of this ratio. */
export function plainSubtitleText({ text, font_size }: MvSubtitle, frameRatio: number): string {
  const roomEm = (MAX_WIDTH * frameRatio * 100) / font_size - PADDING_EM;
  return breakAtSpaces(text, (line) => [...line].reduce((sum, letter) => sum + widthEm(letter), 0) <= roomEm);
}

export function plainSubtitleStyle(cue: MvSubtitle, playhead: number): CSSProperties {
  const motion = plainMotion(cue, playhead);
  return {
    ...anchorStyle(cue),
    fontSize: `clamp(8px, ${cue.font_size}cqh, 72px)`,
    opacity: motion.opacity,
    ...timedEffectStyle(cue, motion),
  };
}

/** The font size of a long line is reduced so that it fits the frame, and a column stays inside it. */
export function artSubtitleBoxStyle(frame: ArtFrame): CSSProperties {
  const { cue, fade } = frame;
  const fitting = fittingFontSize(frame);
  const style = {
    ...anchorStyle(cue),
    fontSize: `clamp(8px, min(${cue.font_size}cqh, ${fitting}cqw), 72px)`,
    opacity: fade,
  };
  if (cue.art_effect !== 'vertical') return style;
  const half = `min(40cqh, ${columnLength(frame) / 2}em) + ${COLUMN_MARGIN}em`;
  return {
    ...style,
    fontSize: `clamp(6px, min(${cue.font_size}cqh, ${fitting}cqh), 72px)`,
    top: `clamp(${half}, ${cue.position_y}%, 100% - (${half}))`,
  };
}
