/*
 * Paints one frame of the rhythm game from the game state, the effects and the stage geometry, and
 * changes none of the three. The layers go down from back to front: rail, ignition rings, caught
 * notes, gate, pendulum, then the sparks on top. Apart from trail and sparks, the animations keep
 * no state: they are computed from `now` and a time stored in the game, so an event still at
 * -Infinity counts as long finished. Trail and sparks are only read here; stepEffects has to
 * advance them beforehand.
 */
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import { drawAt, fillDisc, strokeArc, strokePolyline, withAlpha, withGlow } from '@/lib/canvas/paint';
import { easeOutCubic } from '@/lib/easing';
import { type Effects, ignitionTime, type Stage, TRAIL_MS } from './model/effects';
import { type Game, pendulumAngle } from './model/game';

export const PALETTE = {
  wave: ['--dv2-m6-wave', '#3d2212'],
  cool: ['--dv2-m6-cool', '#d49b5c'],
  glow: ['--dv2-m6-glow', '#d99058'],
} as const;

export type GameFrame = CanvasFrame<keyof typeof PALETTE>;

interface Scene extends GameFrame {
  game: Game;
  effects: Effects;
  stage: Stage;
  now: number;
}

const MISS_RED = '#c85a5a';
const FLIGHT_MS = 430;
const IGNITION_MS = 900;
const HIT_FLASH_MS = 260;
const MISS_FLASH_MS = 300;

/** Runs from 1 at `since` down to 0. */
const remaining = (now: number, since: number, durationMs: number) =>
  Math.max(0, 1 - (now - since) / durationMs);

function drawRail({ context, palette, game, stage, now }: Scene): void {
  strokePolyline(context, stage.rail, { color: withAlpha(palette.wave, 0.45), width: 1 });
  stage.slots.forEach(({ x, y }, slot) => {
    const color = slot < game.notes.length ? withAlpha(palette.glow, 0.6) : withAlpha(palette.wave, 0.3);
    const tick = [y - 3, y + 3].map((end) => ({ x, y: end }));
    strokePolyline(context, tick, { color, width: 1 });
  });

  // Notes are stored in the order they were caught, so the landed ones fill the first slots
  // without a gap. A note still in flight is left out, which keeps the line from reaching a slot
  // before its note does.
  const landed = game.notes.filter(({ caughtAt }) => now - caughtAt >= FLIGHT_MS).length;
  if (landed < 2) return;
  // Both flashes fade out before reopenPhrase can clear the notes: 900 ms against a pause of 1100,
  // and 1800 against 2200.
  const completion = remaining(now, game.completedAt, 900);
  const celebration = remaining(now, game.celebratedAt, 1800);
  strokePolyline(context, stage.slots.slice(0, landed), {
    color: withAlpha(palette.glow, 0.32 + 0.5 * completion + 0.5 * celebration),
    width: 1.2 + 1.6 * completion + 3 * celebration,
    glow: { color: palette.glow, blur: 6 + 10 * completion + 22 * celebration },
  });
}

function drawIgnitions({ context, palette, game, stage, now }: Scene): void {
  stage.slots.forEach((center, slot) => {
    const left = remaining(now, ignitionTime(game, slot), IGNITION_MS);
    // `remaining` has no upper limit, so more than 1 means the ring is still to come. When a
    // celebration starts, slot 3 is 450 ms away and gets 1 + 450 / 900 = 1.5. Without a
    // celebration the value is 0.
    if (left === 0 || left > 1) return;
    // Grows fast at first and then slows: halfway through, growth is already 0.75 and the outer
    // radius 29.5 of its final 38.
    const growth = 1 - left ** 2;
    const glow = { color: palette.glow, blur: 12 };
    strokeArc(context, center, 4 + 34 * growth, { color: withAlpha(palette.glow, left), width: 2, glow });
    strokeArc(context, center, 2 + 18 * growth, { color: withAlpha(palette.cool, left), width: 1.2 });
  });
}

function drawNotes({ context, palette, game, stage, now }: Scene): void {
  game.notes.forEach(({ kind, caughtAt, angle }, slot) => {
    // Notes are drawn long after their flight, so this needs easeOutCubic to stay at 1 for inputs
    // above 1.
    const flown = easeOutCubic((now - caughtAt) / FLIGHT_MS);
    const [from, to] = [stage.bobAt(angle), stage.slots[slot]!];
    const place = { x: from.x + (to.x - from.x) * flown, y: from.y + (to.y - from.y) * flown };
    const halfSize = 7 - 3 * flown;
    if (kind === 'good') {
      strokeArc(context, place, halfSize, { color: palette.cool, width: 1.6 });
      return;
    }
    // Turned by 45 degrees, the square has a diagonal of side * √2 = 2 * halfSize, so it spans as
    // much as the ring of a good note: 14 px at the catch, 8 px on the rail.
    const side = halfSize * Math.SQRT2;
    context.fillStyle = palette.glow;
    drawAt(context, place, Math.PI / 4, () => context.fillRect(-side / 2, -side / 2, side, side));
  });
}

function gateStyle({ palette, game, now }: Scene): { halfWidth: number; color: string } {
  const hit = remaining(now, game.hitAt, HIT_FLASH_MS);
  const miss = remaining(now, game.missedAt, MISS_FLASH_MS);
  // The flash with the larger share left wins, and a miss wins a tie. A hit 130 ms ago, with no
  // recent miss, has 0.5 left, giving a half width of 14 and an alpha of 0.7.
  if (hit > miss) return { halfWidth: 10 + 8 * hit, color: withAlpha(palette.glow, 0.4 + 0.6 * hit) };
  if (miss > 0) return { halfWidth: 10 + 6 * miss, color: withAlpha(MISS_RED, 0.4 + 0.5 * miss) };
  return { halfWidth: 10, color: withAlpha(palette.cool, 0.35 + 0.15 * Math.sin(0.004 * now)) };
}

function drawGate(scene: Scene): void {
  const { halfWidth, color } = gateStyle(scene);
  // Angle 0 is where the bob passes on every whole beat, the moment by which taps are judged.
  const gate = scene.stage.bobAt(0);
  const bar = [-halfWidth, halfWidth].map((offset) => ({ x: gate.x + offset, y: gate.y }));
  strokePolyline(scene.context, bar, { color, width: 2 });
  strokeArc(scene.context, gate, halfWidth, { color, width: 1, dash: [3, 4] });
}

function drawPendulum({ context, palette, game, effects, stage, now }: Scene): void {
  for (const dot of effects.trail) {
    const left = remaining(now, dot.bornAt, TRAIL_MS);
    const growthPx = 4 * (1 - left);
    if (dot.isTurningPoint) fillDisc(context, dot, 5 + growthPx, withAlpha(palette.glow, 0.6 * left));
    else fillDisc(context, dot, 2 + growthPx, withAlpha(palette.cool, 0.22 * left));
  }
  // Uses the same formula as the trail, so the newest dot lies under the bob when both are given
  // the same `now`.
  const bob = stage.bobAt(pendulumAngle(game, now));
  strokePolyline(context, [stage.pivot, bob], {
    color: palette.cool,
    width: 2,
    glow: { color: palette.cool, blur: 8 },
  });
  fillDisc(context, stage.pivot, 3, palette.glow);
  withGlow(context, palette.glow, 24, () => fillDisc(context, bob, 7, palette.glow));
  strokeArc(context, bob, 7, { color: palette.wave, width: 1.2 });
}

export function drawGame(scene: Scene): void {
  const { context, palette, effects } = scene;
  for (const draw of [drawRail, drawIgnitions, drawNotes, drawGate, drawPendulum]) draw(scene);
  for (const spark of effects.sparks) {
    // Life scales both radius and alpha. burnSparks drops sparks at 0 or below, so the radius
    // stays positive.
    fillDisc(context, spark, spark.size * spark.life, withAlpha(palette[spark.tone], spark.life));
  }
}
