import type { CSSProperties } from 'react';
import {
  type ArtFrame,
  COLUMN_MARGIN,
  columnLength,
  fittingFontSize,
} from '@/services/mv/model/timeline/subtitleArt';
import { plainMotion } from '@/services/mv/model/timeline/subtitleMotion';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';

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
