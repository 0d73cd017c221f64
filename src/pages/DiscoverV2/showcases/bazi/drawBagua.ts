/*
 * Paints the state of the bagua without changing it. `drawCard` serves the canvas in the card and
 * `drawLifted` the one over the screen; both use `drawBagua`, so the figure looks the same in
 * either. There the charge is eased into `collapse`, from 0 to 1, which pulls the rings, trigrams
 * and motes into the centre while the halo and the taiji in the middle grow.
 */
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import {
  drawAt,
  FULL_TURN,
  fade,
  fillDisc,
  fillGlow,
  ORIGIN,
  strokeArc,
  strokePath,
  withAlpha,
} from '@/lib/canvas/paint';
import { smoothstep } from '@/lib/easing';
import { type Point, polar } from '@/lib/gestures/geometry';
import { type Bagua, type Piece, placeOf, TRIGRAMS, trigramAngle } from './model/bagua';

export const PALETTE = { warm: ['--dv2-m4-warm', '#b8513f'], cool: ['--dv2-m4-cool', '#b89968'] } as const;

type Frame = CanvasFrame<keyof typeof PALETTE>;

const QUARTER_TURN = Math.PI / 2;
const TAIJI_RADIUS_PX = 16;
const DARK_EYE = '#120a08';
const RINGS = [
  { radius: 50, alpha: 0.05 },
  { radius: 70, alpha: 0.07 },
  { radius: 90, alpha: 0.09 },
];
/** In pixels. */
const RING_TRIGRAM = { spacing: 4, length: 14, gap: 3, width: 1.4 };
const FLYING_TRIGRAM = { spacing: 5, length: 20, gap: 5, width: 1.6 };

/**
 * Draws around the origin, so the caller has to move and turn the context first. All the lines
 * form one path and are stroked together.
 */
function drawTrigram(
  context: CanvasRenderingContext2D,
  lines: string,
  shape: typeof RING_TRIGRAM,
  color: string,
) {
  context.beginPath();
  [...lines].forEach((line, row) => {
    // The rows lie at -1, 0 and 1 times the spacing. The first has the negative y, which points
    // away from the centre once the ring has turned the trigram.
    const y = (row - 1) * shape.spacing;
    for (const side of [-1, 1]) {
      // Each line is drawn as two halves. A solid one starts both at the middle; a broken one
      // leaves the gap, so in the ring its halves run from 1.5 to 7 px on either side.
      context.moveTo(line === '1' ? 0 : (side * shape.gap) / 2, y);
      context.lineTo((side * shape.length) / 2, y);
    }
  });
  strokePath(context, { color, width: shape.width });
}

function drawTaiji({ context, palette }: Frame, collapse: number): void {
  const half = TAIJI_RADIUS_PX / 2;
  // At full collapse the radius grows from 16 to 24.8 px.
  context.scale(1 + 0.55 * collapse, 1 + 0.55 * collapse);
  fillDisc(context, ORIGIN, TAIJI_RADIUS_PX, withAlpha(palette.cool, 0.04 + 0.18 * collapse));
  // No new path is begun here: the outline uses the one left by the disc above, so no other
  // drawing may come between them.
  strokePath(context, { color: withAlpha(palette.warm, 0.55 + 0.4 * collapse), width: 0.8 + 1.4 * collapse });

  context.beginPath();
  // The first arc runs down the right side. The second returns to the centre with a bulge to the
  // left, and the third goes on to the top, cutting into the right half. Together they outline one
  // of the two interlocking halves.
  context.arc(0, 0, TAIJI_RADIUS_PX, -QUARTER_TURN, QUARTER_TURN);
  context.arc(0, half, half, QUARTER_TURN, -QUARTER_TURN);
  context.arc(0, -half, half, QUARTER_TURN, -QUARTER_TURN, true);
  context.fillStyle = withAlpha(palette.warm, 0.5 + 0.4 * collapse);
  context.fill();
  fillDisc(context, { x: 0, y: half }, 2, DARK_EYE);
  fillDisc(context, { x: 0, y: -half }, 2, palette.cool);
}

function drawBagua(frame: Frame, bagua: Bagua, center: Point): void {
  const { context, palette } = frame;
  const { charge } = bagua;
  const collapse = smoothstep(charge);
  // `loss` is the share that is gone at full collapse: a radius of 60 with a loss of 0.96 ends at
  // 2.4.
  const shrunk = (value: number, loss: number) => value * (1 - loss * collapse);

  // With next to no charge the halo would be invisible, so its gradient isn't built.
  if (collapse > 0.001) {
    const halo = fade(
      palette.warm,
      [0, 0.3 * collapse],
      [0.18, 0.16 * collapse],
      [0.45, 0.05 * collapse],
      [0.75, 0.015 * collapse],
      [1, 0],
    );
    fillGlow(context, center, 320 + 260 * collapse, halo);
  }
  for (const { radius, alpha } of RINGS) {
    strokeArc(context, center, shrunk(radius, 0.92), {
      color: withAlpha(palette.cool, shrunk(alpha, 0.75)),
      width: 0.5,
    });
  }
  const ink = withAlpha(palette.cool, shrunk(0.65, 0.95));
  TRIGRAMS.forEach((lines, index) => {
    const angle = trigramAngle(bagua, index) + 2.2 * collapse;
    const place = polar(angle, shrunk(60, 0.96), center);
    drawAt(context, place, angle + QUARTER_TURN, () => drawTrigram(context, lines, RING_TRIGRAM, ink));
  });
  // Turns against the trigrams and twice as fast: -0.3 against their 0.15 per unit of `baguaTime`.
  drawAt(context, center, -0.3 * bagua.baguaTime - 4 * collapse, () => drawTaiji(frame, collapse));

  // A ring that shows the charge, starting at the top. Its sweep uses the charge itself and not
  // the eased value, so a charge of 0.25 is exactly a quarter turn.
  if (charge > 0.001) {
    const color = withAlpha(palette.warm, 0.5 + charge);
    strokeArc(context, center, 28 + 10 * collapse, {
      color,
      width: 2,
      from: -QUARTER_TURN,
      sweep: charge * FULL_TURN,
    });
  }
  for (const { angle, radius, size, isWarm, offsetY } of bagua.motes) {
    // Taken around the origin rather than `center`, because the height is flattened to 0.7 before
    // the centre is added. That makes the orbits ellipses.
    const { x, y } = polar(angle, shrunk(radius, 0.94));
    const color = withAlpha(isWarm ? palette.warm : palette.cool, shrunk(0.6, 0.82));
    fillDisc(context, { x: center.x + x, y: center.y + 0.7 * y + offsetY }, size, color);
  }
}

function drawPiece({ context, palette }: Frame, piece: Piece): void {
  // Must not exceed 1: the fading below raises `1 - age` to fractional powers, which give NaN for
  // a negative base.
  const age = piece.life / piece.maxLife;
  if (piece.kind === 'trigram') {
    const color = withAlpha(palette.warm, 0.95 * (1 - age) ** 1.2);
    drawAt(context, piece, piece.rotation, () => drawTrigram(context, piece.lines, FLYING_TRIGRAM, color));
  } else if (piece.kind === 'shock') {
    const alpha = 0.8 * (1 - age) ** 1.5;
    fillDisc(context, piece, 2.5, withAlpha(palette.warm, alpha));
    // Strokes the disc's own path again, as a faint rim at 30% of its alpha.
    strokePath(context, { color: withAlpha(palette.warm, 0.3 * alpha), width: 3 });
  } else {
    const color = withAlpha(piece.isWarm ? palette.warm : palette.cool, 0.85 * (1 - age) ** 1.3);
    fillDisc(context, piece, piece.size * (1 - 0.4 * age), color);
  }
}

export function drawCard(frame: Frame, bagua: Bagua): void {
  const { context, width, height, palette } = frame;
  const center = { x: width / 2, y: height / 2 };
  // Swings between 0 and 1, so the middle of the glow has an alpha of 0.06 to 0.085.
  const pulse = 0.5 + 0.5 * Math.sin(0.8 * bagua.baguaTime);
  const glow = fade(palette.warm, [0, 0.06 + 0.025 * pulse], [0.5, 0.015], [1, 0]);
  fillGlow(context, center, 0.55 * Math.min(width, height), glow);
  // While lifted, the figure belongs to the overlay, and only the glow stays in the card.
  if (!bagua.liftCenter) drawBagua(frame, bagua, center);
}

export function drawLifted(frame: Frame, bagua: Bagua): void {
  const place = placeOf(bagua);
  // After an explosion the figure stays away until `hiddenMs` has run out, while its pieces are
  // drawn from the first frame.
  if (place && bagua.hiddenMs === 0) drawBagua(frame, bagua, place);
  for (const piece of bagua.pieces) drawPiece(frame, piece);
}
