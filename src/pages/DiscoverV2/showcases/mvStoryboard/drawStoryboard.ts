/*
 * Paints the storyboard's state without changing it. `drawStoryboard` strokes the waveform and
 * lays the visible shots over it, each in its own tilted coordinates. Within a shot, dust gives
 * way to image slices as `reveal` rises, and `visibility` fades the whole shot out. `drawSparks`
 * paints the separate spark layer from positions relative to the centre.
 */
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import {
  drawAt,
  fade,
  fillDisc,
  fillGlow,
  strokePath,
  strokePolyline,
  withAlpha,
  withGlow,
} from '@/lib/canvas/paint';
import { clamp } from '@/lib/numbers';
import { times } from '../model/motion';
import {
  type DriftingSpark,
  hashNoise,
  revealOf,
  type Shot,
  type Storyboard,
  type Tone,
  visibilityOf,
  waveformAt,
} from './model/storyboard';

export const PALETTE = {
  cyan: ['--dv2-m8-cyan', '#5bc8fa'],
  amber: ['--dv2-m8-amber', '#ffb66d'],
  magenta: ['--dv2-m8-magenta', '#d36bff'],
} as const;

/** Height over width. */
const SHOT_RATIO = 0.62;
const CORNER_PX = 5;
const SLICE_COUNT = 16;
/**
 * The waveform's carrier makes 16 waves across the width, which leaves 12.5 segments for each.
 */
const WAVEFORM_SEGMENTS = 200;
const BLANK_FILM = '#0a1226';

/** One shot in this frame, drawn from its top left corner. */
interface ShotView extends CanvasFrame<Tone> {
  shot: Shot;
  clock: number;
  /**
   * Below 1 just during birth, while `visibility` is below 1 just during decay, so the two fades
   * don't overlap.
   */
  reveal: number;
  visibility: number;
}

function drawDust({ context, palette, width, height, shot, clock, reveal, visibility }: ShotView): void {
  for (const { x, y, phase, speed, size } of shot.dust) {
    // Twinkles between 0.3 and 0.7, and fades as the image takes over.
    const alpha = (0.5 + 0.2 * Math.sin(clock * speed + phase)) * visibility * (1 - reveal);
    // A mote's phase is fixed, so it keeps its colour.
    context.fillStyle = withAlpha(phase % 2 > 1 ? palette.amber : palette.cyan, alpha);
    context.fillRect(x * width, y * height, size, size);
  }
}

function drawSlices(view: ShotView, image: HTMLImageElement): void {
  const { context, width, height, shot, clock, reveal, visibility } = view;
  // The largest centred crop with the shot's proportions. A 1600 × 900 image gives a width of 900
  // / 0.62 ≈ 1452, a height of 900 and a left edge at about 74.
  const cropWidth = Math.min(image.width, image.height / SHOT_RATIO);
  const cropHeight = cropWidth * SHOT_RATIO;
  const [cropLeft, cropTop] = [(image.width - cropWidth) / 2, (image.height - cropHeight) / 2];
  // Once all slices stand still, one copy of the whole image looks the same and has no seams.
  const count = reveal < 1 ? SLICE_COUNT : 1;

  for (let slice = 0; slice < count; slice++) {
    // Each slice starts at its own threshold and needs 0.16 of the reveal to arrive. With noise
    // 0.4 it appears at 0.34 and stands still at 0.5.
    const level = count === 1 ? 1 : clamp((reveal - 0.85 * hashNoise(shot.seed + 1.7 * slice)) / 0.16, 0, 1);
    if (level <= 0.01) continue;
    const top = (slice * height) / count;
    // Rounding the clock down to thirtieths of a second makes a slice jump and hold instead of
    // sliding. The shift shrinks to 0 as the level reaches 1.
    const jitter =
      (1 - level) * (hashNoise(shot.seed + 4.3 * slice + Math.floor(30 * clock)) - 0.5) * 0.5 * width;
    // The two ghost copies lie 3.6 px to either side at first and 0.4 px at the end.
    const split = (1 - level) * 3.2 + 0.4;
    const source = [cropLeft, cropTop + (slice * cropHeight) / count, cropWidth, cropHeight / count] as const;
    const copy = (offset: number, alpha: number, blend: GlobalCompositeOperation) => {
      context.globalCompositeOperation = blend;
      context.globalAlpha = alpha * visibility;
      context.drawImage(image, ...source, jitter + offset, top, width, height / count);
    };
    copy(-split, 0.5 * level, 'lighter');
    copy(split, 0.5 * level, 'lighter');
    // Drawn last to cover the ghosts, and to leave normal blending set for the white line below.
    copy(0, level, 'source-over');

    if (level >= 0.7) continue;
    // The line on the slice's upper edge fades as the slice arrives: 0.6 at level 0.2, gone at
    // 0.7.
    context.globalAlpha = (0.7 - level) * 1.2 * visibility;
    context.fillStyle = '#fff';
    context.fillRect(0, top, width, 1.2);
  }
}

function drawShot(view: ShotView, index: number, image: HTMLImageElement | undefined): void {
  const { context, palette, width, height, clock, reveal, visibility } = view;
  const traceOutline = () => {
    context.beginPath();
    context.roundRect(0, 0, width, height, CORNER_PX);
  };

  context.save();
  traceOutline();
  context.fillStyle = withAlpha(BLANK_FILM, reveal * visibility);
  // The glow has to be painted before the clip, which would cut off all of it outside the outline.
  if (image) withGlow(context, withAlpha(palette.amber, 0.45), 8 + 16 * reveal, () => context.fill());
  context.clip();
  if (reveal < 1) drawDust(view);
  if (image) drawSlices(view, image);
  context.restore();

  // The frame line and dot join late, at 0.25 opacity for a reveal of 0.85 and 0.5 at the end.
  // They come after `restore`, so the clip doesn't cut the outer half of the line.
  if (reveal <= 0.7) return;
  const alpha = ((reveal - 0.7) / 0.3) * 0.5 * visibility;
  traceOutline();
  strokePath(context, { color: withAlpha(palette.cyan, alpha), width: 0.8 });
  fillDisc(
    context,
    { x: width - 7, y: 7 },
    2 + 0.5 * Math.sin(6 * clock + index),
    withAlpha(palette.amber, alpha),
  );
}

export function drawStoryboard(
  frame: CanvasFrame<Tone>,
  board: Storyboard,
  images: (HTMLImageElement | undefined)[],
): void {
  const { context, width, height, palette } = frame;
  const { clock, boost } = board;
  const margin = Math.max(18, 0.065 * width);
  // Shared by the waveform and the shots, so a swell rises right where its shot is born.
  const xAt = (along: number) => margin + (width - 2 * margin) * along;
  const amplitude = Math.max(48, 0.3 * height);

  // 200 segments need 201 points, including both ends.
  const waveform = times(WAVEFORM_SEGMENTS + 1, (step) => {
    const along = step / WAVEFORM_SEGMENTS;
    return { x: xAt(along), y: 0.47 * height + amplitude * waveformAt(board, along) };
  });
  context.lineJoin = 'round';
  context.imageSmoothingQuality = 'high';
  strokePolyline(context, waveform, {
    color: withAlpha(palette.cyan, 0.6 + 0.22 * boost),
    width: 0.9 + 0.4 * boost,
    glow: { color: palette.cyan, blur: 6 + 8 * boost },
  });

  // At a width of 375 this gives 71 px. At 310 the minimum of 60 applies, and at 280 the cap of a
  // fifth wins with 56.
  const shotWidth = Math.min(0.2 * width, Math.max(60, 0.19 * width));
  const size = { width: shotWidth, height: SHOT_RATIO * shotWidth };
  board.shots.forEach((shot, index) => {
    // Needed because `revealOf` and `visibilityOf` both give 1 in a gap, which would show the shot
    // in full.
    if (shot.phase === 'gap') return;
    const center = {
      x: xAt(shot.along) + 1.3 * Math.sin(0.4 * clock + 1.7 * index),
      y: height * shot.down + 1.5 * Math.cos(0.5 * clock + 1.1 * index),
    };
    // `size` is spread after `frame`, so `width` and `height` now mean the shot's own.
    const view = { ...frame, ...size, shot, clock, reveal: revealOf(shot), visibility: visibilityOf(shot) };
    drawAt(context, center, shot.tilt + 0.008 * Math.sin(0.65 * clock + 1.3 * index), () => {
      // The origin moves to the corner after the rotation, so the shot tilts about its centre.
      context.translate(-size.width / 2, -size.height / 2);
      drawShot(view, index, images[index]);
    });
  });
}

/** The vertical position of the showcase's centre, as a fraction of the spark layer. */
const SPARK_ORIGIN_DOWN = 1.45 / 3;

export function drawSparks({ context, width, height, palette }: CanvasFrame<Tone>, sparks: DriftingSpark[]) {
  for (const { x, y, size, tone, life, maxLife } of sparks) {
    const alpha = 1 - life / maxLife;
    const place = { x: width / 2 + x, y: SPARK_ORIGIN_DOWN * height + y };
    fillGlow(context, place, 3 * size, fade(palette[tone], [0.2, alpha], [0.35, 0.3 * alpha], [1, 0]));
  }
}
