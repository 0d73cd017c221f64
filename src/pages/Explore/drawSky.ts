/*
 * Paints one frame of the sky on a 2D canvas. Every node is projected once, then the links are
 * drawn beneath all stars, and the stars follow in order of depth, each with its label. Positions
 * are in CSS pixels, so the context must arrive scaled by `pixelRatio`; the beam helper replaces
 * that transform and puts it back. Helpers that change alpha or blending reset them, since the
 * next drawing relies on the defaults.
 */
import {
  type ColorStop,
  FULL_TURN,
  fade,
  fillDisc,
  fillGlow,
  lineGradient,
  ORIGIN,
  withAlpha,
} from '@/lib/canvas/paint';
import { type Point, polar } from '@/lib/gestures/geometry';
import { type Camera, type Projection, projectConceptNode } from './model/camera';
import { type ConceptNode, type Link, type Sky, TIERS } from './model/sky';
import { starShape } from './model/starShape';

const ICE_WHITE = '#f0faff';
const ICE_BLUE = '#c8ebff';
const SKY_BLUE = '#64b9ff';
const LINK_COLORS = { lit: '#aaebff', touched: '#6eb9f0', resting: '#5aa0dc' };
/**
 * Links fainter than this are skipped. Two resting tier 1 stars at depth -1 give 0.01 * 0.224,
 * about 0.002, so their link isn't drawn.
 */
const MIN_VISIBLE_ALPHA = 0.008;

interface SkyView {
  context: CanvasRenderingContext2D;
  pixelRatio: number;
  time: number;
  isTouched: boolean;
  names: string[];
}

/**
 * Maps depth to brightness: -1 gives 0.3, 0 gives 0.65 and 1 gives 1.
 */
const depthFactorOf = ({ depth }: Projection) => 0.3 + 0.7 * (depth / 2 + 0.5);

/** A gradient for `fillBeam`. Making gradients is slow, so one serves beams of any length and direction. */
const beamGradient = (context: CanvasRenderingContext2D, stops: ColorStop[]) =>
  lineGradient(context, ORIGIN, { x: 1, y: 0 }, stops);

/**
 * A straight line in the current fill style, which is stretched along it. Saving the context's state for each
 * of the many lines would take ten times as long as drawing them.
 */
function fillBeam({ context, pixelRatio }: SkyView, from: Point, to: Point, width: number): void {
  const dx = pixelRatio * (to.x - from.x);
  const dy = pixelRatio * (to.y - from.y);
  // Scales the perpendicular axis to the wanted width. For a line from (0, 0) to (30, 40) of width
  // 2 at ratio 1, the length is 50 and `across` 0.04, so the second axis is (-1.6, 1.2), which is
  // 2 long.
  const across = (pixelRatio * width) / Math.hypot(dx, dy);
  context.setTransform(dx, dy, -dy * across, dx * across, pixelRatio * from.x, pixelRatio * from.y);
  // In the new axes the line runs from 0 to 1, and half the width lies on either side.
  context.fillRect(0, -0.5, 1, 1);
  // Sets the plain scale outright instead of undoing the last transform. Halos, discs and text
  // drawn afterwards depend on it.
  context.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0);
}

/** The gradient is opaque in the middle, where a link is `peak` times as bright as near its ends. */
function linkStyle(context: CanvasRenderingContext2D, color: string, peak: number) {
  const stops = fade(color, [0, 0], [0.1, 1 / peak], [0.5, 1], [0.9, 1 / peak], [1, 0]);
  return { gradient: beamGradient(context, stops), peak };
}

function drawLinks(view: SkyView, links: Link[], placeOf: (node: ConceptNode) => Projection): void {
  const { context, isTouched } = view;
  // Two gradients serve all links of the frame; only alpha and width differ from link to link.
  const lit = linkStyle(context, LINK_COLORS.lit, 1.5);
  const unlit = linkStyle(context, isTouched ? LINK_COLORS.touched : LINK_COLORS.resting, 1.1);
  for (const { ends, glow } of links) {
    const from = placeOf(ends[0]);
    const to = placeOf(ends[1]);
    // The depths of both ends count: the weight runs from 0.01 with both at -1 to 0.49 with both
    // at 1.
    const weight = (0.4 + 0.3 * from.depth) * (0.4 + 0.3 * to.depth);
    const meanGlow = (ends[0].glow + ends[1].glow) / 2;
    // A link shows its own glow or 40% of its stars' mean glow, whichever is more. It therefore
    // brightens faintly with its stars even when it isn't lit itself.
    const alpha = weight * (0.2 + 0.75 * Math.max(0.4 * meanGlow, glow));
    if (alpha < MIN_VISIBLE_ALPHA) continue;

    const isLit = glow > 0.2;
    const { gradient, peak } = isLit ? lit : unlit;
    context.fillStyle = gradient;
    // Multiplying by `peak` offsets the gradient's 1 / peak. With alpha 0.4 and peak 1.5, the
    // middle is drawn at 0.6 and the parts near the ends at 0.4.
    context.globalAlpha = Math.min(1, alpha * peak);
    fillBeam(view, from, to, isLit ? 0.6 + 1.6 * glow : 0.5 + 0.5 * meanGlow);
  }
  // The stars come next and set their opacity in their colours, so a leftover alpha would dim
  // them.
  context.globalAlpha = 1;
}

const rayStops = (alpha: number): ColorStop[] => [
  ...fade(ICE_WHITE, [0, alpha], [0.08, 0.8 * alpha]),
  ...fade(ICE_BLUE, [0.3, 0.35 * alpha]),
  ...fade(SKY_BLUE, [0.65, 0.1 * alpha], [1, 0]),
];

const haloStops = (alpha: number, isBright: boolean): ColorStop[] =>
  isBright
    ? [...fade('#fff', [0, alpha]), ...fade(ICE_BLUE, [0.35, 0.7 * alpha], [0.7, 0.22 * alpha], [1, 0])]
    : fade(ICE_BLUE, [0, 0.95 * alpha], [0.3, 0.55 * alpha], [0.65, 0.2 * alpha], [1, 0]);

function drawConceptStar(view: SkyView, node: ConceptNode, at: Projection): void {
  const { context, time } = view;
  // Swings between 0 and 1. The node's own phase keeps the stars from pulsing in step.
  const swing = (speed: number) => 0.5 + 0.5 * Math.sin(speed * time + node.phase);
  const light = {
    glow: node.glow,
    depthFactor: depthFactorOf(at),
    twinkle: swing(node.twinkleSpeed),
    pulse: swing(0.7),
  };
  const shape = starShape(node.tier, light);

  context.fillStyle = beamGradient(context, rayStops(shape.rayAlpha));
  // Adds up the light where rays overlap. It must be switched back before the halo and core, which
  // are painted normally.
  context.globalCompositeOperation = 'lighter';
  for (let ray = 0; ray < shape.rayCount; ray++) {
    // Spreads the rays evenly over a full turn, and lets the whole star rotate slowly with the
    // clock.
    const angle = (FULL_TURN * ray) / shape.rayCount + 0.018 * time + node.phase;
    const tip = polar(
      angle,
      shape.rayLength * (0.75 + 0.25 * Math.sin(0.6 * time + node.phase + 1.3 * ray)),
      at,
    );
    fillBeam(view, at, tip, shape.rayWidth);
  }
  context.globalCompositeOperation = 'source-over';
  fillGlow(context, at, shape.haloRadius, haloStops(shape.haloAlpha, shape.glow > 0.3));
  fillDisc(context, at, shape.coreRadius, withAlpha(ICE_WHITE, 1.2 * shape.haloAlpha));
}

function drawLabel(
  { context, isTouched, names }: SkyView,
  { idx, tier, glow }: ConceptNode,
  at: Projection,
): void {
  // Tier 4 is always named, tier 3 only while it glows or the sky is touched, and tiers 1 and 2
  // never.
  const isNamed = tier === 4 || (tier === 3 && (glow > 0.34 || isTouched));
  if (!isNamed) return;
  const { radiusPx } = TIERS[tier];
  const depthFactor = depthFactorOf(at);
  const alpha = Math.max(tier === 4 ? 0.45 : 0, 0.9 * glow) * depthFactor;
  // Never below 10 px. A tier 4 star at depth 0 and scale 1.02 gets 13 * 1.02 * 0.65, about 9, and
  // is raised to 10.
  const sizePx = Math.max(10, Math.round((radiusPx * 0.6 + 5.5) * at.scale * depthFactor));
  context.font = `${sizePx}px "Noto Serif SC", "Songti SC", serif`;
  context.textAlign = 'center';
  context.fillStyle = withAlpha(ICE_BLUE, Math.min(alpha, 0.95));
  // The baseline moves down as the star glows, so that the text stays clear of the larger star.
  context.fillText(names[idx]!, at.x, at.y + radiusPx * at.scale * (0.9 + glow) + sizePx + 3);
}

export function drawSky(view: SkyView, { nodes, links }: Sky, camera: Camera): void {
  const projections = nodes.map((node) => projectConceptNode(node, camera));
  // Looks up by idx, so `nodes` must stay in idx order, as `createSky` makes it.
  const placeOf = ({ idx }: ConceptNode) => projections[idx]!;

  view.context.clearRect(0, 0, camera.width, camera.height);
  drawLinks(view, links, placeOf);
  // Sorts a copy, because sorting `nodes` itself would break that order. Stars of greater depth
  // are painted over the others.
  for (const node of [...nodes].sort((a, b) => placeOf(a).depth - placeOf(b).depth)) {
    drawConceptStar(view, node, placeOf(node));
    drawLabel(view, node, placeOf(node));
  }
}
