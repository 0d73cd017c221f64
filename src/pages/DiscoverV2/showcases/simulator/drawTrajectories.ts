/*
 * Paints the simulator's two canvases: the waves on the card, and the fan over the screen. Both
 * read the state that the model steps, and turn heights into points at fixed pixel steps. The
 * waves and their markers use the same clock and harmonics, so the markers ride on the first wave.
 * In the fan, a commit switches the picture from a charging origin to one growing branch while the
 * others fade.
 */
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import { fade, fillDisc, fillGlow, strokePolyline, withAlpha, withGlow } from '@/lib/canvas/paint';
import { relativeTo } from '@/lib/gestures/geometry';
import { times } from '../model/motion';
import {
  type Branch,
  branchHeight,
  COMMIT_MS,
  chargeOf,
  type Fan,
  isCharging,
  type Trajectories,
  WAVES,
  waveHeight,
} from './model/trajectories';

export const PALETTE = {
  c1: ['--dv2-m3-c1', '#7fc7b6'],
  c2: ['--dv2-m3-c2', '#c9a96e'],
  c3: ['--dv2-m3-c3', '#5dbd8a'],
  c4: ['--dv2-m3-c4', '#2ee8a5'],
  warm: ['--dv2-m3-warm', '#7fc7b6'],
  cool: ['--dv2-m3-cool', '#5fad9b'],
} as const;

type Frame = CanvasFrame<keyof typeof PALETTE>;

const WAVE_STEP_PX = 1.5;
const BRANCH_STEP_PX = 2.5;
const MARKER_COUNT = 6;
const BRANCH_FADE_MS = 280;
const MAX_RIPPLE_PX = 30;

/**
 * The fading ends it before the size limit does: alpha reaches 0 after about 58 held frames, with
 * the radius near 27 px. The origin is in viewport coordinates, hence the conversion to this
 * canvas.
 */
function drawRipple({ context, palette }: Frame, { origin, heldFrames }: Fan): void {
  const radius = 4 + 0.4 * heldFrames;
  const alpha = 0.7 - 0.012 * heldFrames;
  if (radius > MAX_RIPPLE_PX || alpha <= 0) return;
  const center = relativeTo(context.canvas, origin);
  fillDisc(context, center, radius, withAlpha(palette.warm, alpha));
  fillDisc(context, center, radius / 2, withAlpha(palette.c4, 1.2 * alpha));
}

export function drawWaves(frame: Frame, state: Trajectories): void {
  const { context, width, height, palette } = frame;
  const middle = height / 2;
  const dimming = isCharging(state) ? 0.45 : 1;
  // Harmonics bend just the first wave; the others get an empty list and so no glow.
  const harmonicsOf = (index: number) => (index === 0 ? state.harmonics : []);
  const pointOn = (index: number, x: number) => ({
    x,
    y: middle + waveHeight(WAVES[index]!, harmonicsOf(index), x, state.clockSeconds),
  });

  const haze = fade(palette.warm, [0, 0.08], [0.45, 0.02], [1, 0]);
  fillGlow(context, { x: width / 2, y: middle }, 0.6 * Math.min(width, height), haze);
  const midLine = [0, width].map((x) => ({ x, y: middle }));
  strokePolyline(context, midLine, { color: withAlpha(palette.cool, 0.07), width: 0.5, dash: [2, 4] });

  context.lineCap = 'round';
  WAVES.forEach((wave, index) => {
    // The newest harmonic always glows the most.
    const { glow = 0, type = 'warm' } = harmonicsOf(index).at(-1) ?? {};
    // The extra point ends the line at the right edge: a width of 300 gives 201 points, the last
    // at x = 300.
    const points = times(width / WAVE_STEP_PX + 1, (step) => pointOn(index, step * WAVE_STEP_PX));
    // A fresh harmonic has glow 1, which lifts the first wave from alpha 0.92 to the cap of 0.98
    // and from 1.6 to 2.15 px in width.
    strokePolyline(context, points, {
      color: withAlpha(palette[wave.color], Math.min(0.98, wave.alpha + 0.12 * glow) * dimming),
      width: wave.width + 0.55 * glow,
      glow: { color: withAlpha(palette[type], 0.85 * glow), blur: 14 * glow },
    });
  });

  for (let index = 0; index < MARKER_COUNT; index++) {
    const marker = pointOn(0, ((index + 0.5) / MARKER_COUNT) * width);
    const color = index % 2 ? palette.c2 : palette.c1;
    fillDisc(context, marker, 6, withAlpha(color, 0.18 * dimming));
    fillDisc(context, marker, 2.2, withAlpha(color, 0.95 * dimming));
  }
  if (state.fan && isCharging(state)) drawRipple(frame, state.fan);
}

export function drawFan({ context, width, palette }: Frame, fan: Fan, clockSeconds: number): void {
  const { origin, commit } = fan;
  const charge = chargeOf(fan);
  // `share` is the drawn part of the way to the right edge. The 2 added to the count leaves a line
  // and a tip even when that way is 0 px long.
  const trace = (branch: Branch, share: number) =>
    times((Math.max(0, width - origin.x) * share) / BRANCH_STEP_PX + 2, (step) => {
      const run = step * BRANCH_STEP_PX;
      return { x: origin.x + run, y: origin.y + branchHeight(branch, charge, run, clockSeconds) };
    });

  // Half at 140 ms into a commit. From 280 ms on it is 0 or less, and the alpha test below drops
  // the branches.
  const presence = 1 - (commit?.elapsedMs ?? 0) / BRANCH_FADE_MS;
  for (const branch of fan.branches) {
    const alpha = (0.32 + 0.35 * charge) * (0.7 + 0.3 * branch.seed) * presence;
    if (branch === commit?.branch || alpha < 0.02) continue;
    const color = withAlpha(palette[branch.type], alpha);
    strokePolyline(context, trace(branch, 1), { color, width: 0.85, dash: [3, 4] });
  }

  if (!commit) {
    const radius = 4 + 8 * charge;
    fillGlow(context, origin, 4 * radius, fade(palette.warm, [0, 0.4 + 0.3 * charge], [1, 0]));
    fillDisc(context, origin, radius / 2, withAlpha(palette.warm, 0.7 + 0.2 * charge));
    return;
  }
  const color = palette[commit.branch.type];
  // The line grows with the commit and is halfway to the edge at 425 ms.
  const points = trace(commit.branch, commit.elapsedMs / COMMIT_MS);
  const tip = points.at(-1)!;
  strokePolyline(context, points, { color: withAlpha(color, 0.95), width: 1.6, glow: { color, blur: 10 } });
  fillGlow(context, tip, 30, fade(color, [0, 0.55], [0.4, 0.2], [1, 0]));
  withGlow(context, color, 20, () => fillDisc(context, tip, 5, color));
  fillDisc(context, tip, 2.4, '#fff');
}
