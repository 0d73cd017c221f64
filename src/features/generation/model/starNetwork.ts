/*
 * Simulates a field of drifting stars that can be dragged like a net of springs. Each step first
 * finds the nodes that the drag reaches, then changes their velocities, and finally damps and
 * moves the nodes. Without a drag no forces act, and the nodes just drift and bounce off the
 * margins. The nodes are mutated in place, so `dragged` and `hovered` must refer to objects from
 * `nodes`.
 */
import { distance, type Point, type Size } from '@/lib/gestures/geometry';
import { clamp, randomBetween } from '@/lib/numbers';

// Lengths are CSS pixels, velocities are pixels per frame.

export const LINK_DISTANCE = 92;
const REST_LENGTH = LINK_DISTANCE * 0.62;
const SPRING_CONSTANT = 0.02;
const REPULSION = 240;
const REPULSION_DISTANCE = 46;
const INFLUENCE_HOPS = 4;
const GRAB_RADIUS = 26;
const PULLED = { damping: 0.82, maxSpeed: 2.4 };
const FREE = { damping: 0.92, driftSpeed: 0.5 };
const MARGIN = { side: 12, initialSide: 20, top: 46, bottom: 150 };
const NODE_COUNT = { min: 38, max: 70, areaPerNode: 16_000 };
const COLOR_ODDS = ['violet', 'violet', 'violet', 'amber', 'blue'] as const;

export type StarColor = (typeof COLOR_ODDS)[number];

export interface StarNode extends Point {
  vx: number;
  vy: number;
  radius: number;
  color: StarColor;
  phase: number;
}

export interface StarNetwork {
  size: Size;
  nodes: StarNode[];
  dragged: StarNode | null;
  hovered: StarNode | null;
}

export function createNetwork({ width, height }: Size): StarNetwork {
  const count = Math.round(clamp((width * height) / NODE_COUNT.areaPerNode, NODE_COUNT.min, NODE_COUNT.max));
  const nodes = Array.from({ length: count }, () => ({
    x: randomBetween(MARGIN.initialSide, width - MARGIN.initialSide),
    y: randomBetween(MARGIN.top, height - MARGIN.bottom),
    vx: randomBetween(-0.08, 0.08),
    vy: randomBetween(-0.08, 0.08),
    radius: randomBetween(0.7, 2.1),
    color: COLOR_ODDS[Math.floor(Math.random() * COLOR_ODDS.length)]!,
    phase: randomBetween(0, 2 * Math.PI),
  }));
  return { size: { width, height }, nodes, dragged: null, hovered: null };
}

/**
 * Scales the positions by the ratio of new to old size, so the old size must not be zero and is
 * replaced last.
 */
export function resizeNetwork(network: StarNetwork, { width, height }: Size): void {
  for (const node of network.nodes) {
    node.x *= width / network.size.width;
    node.y *= height / network.size.height;
  }
  network.size = { width, height };
}

/** The nearest node within touch distance. */
export function nodeAt({ nodes }: StarNetwork, point: Point): StarNode | null {
  let nearest: StarNode | null = null;
  for (const node of nodes) {
    // The limit shrinks to the best distance so far. A node exactly 26 pixels away is out of
    // reach, and on a tie the earlier one stays.
    if (distance(node, point) < (nearest ? distance(nearest, point) : GRAB_RADIUS)) nearest = node;
  }
  return nearest;
}

export function forEachPair(nodes: StarNode[], visit: (first: StarNode, second: StarNode) => void): void {
  for (let first = 0; first < nodes.length; first++) {
    for (let second = first + 1; second < nodes.length; second++) visit(nodes[first]!, nodes[second]!);
  }
}

/** How strongly the drag affects each node: the effect spreads along the links and weakens with every hop. */
function spreadInfluence({ nodes, dragged }: StarNetwork): Map<StarNode, number> {
  const influence = new Map<StarNode, number>();
  let reached = dragged ? [dragged] : [];
  for (let hop = 0; hop <= INFLUENCE_HOPS && reached.length > 0; hop++) {
    // The dragged node gets 1, and the following hops get 0.8, 0.6, 0.4 and 0.2. Nodes already in
    // the map are skipped below, so the shortest route decides.
    for (const node of reached) influence.set(node, 1 - hop / (INFLUENCE_HOPS + 1));
    reached = nodes.filter(
      (node) => !influence.has(node) && reached.some((other) => distance(node, other) < LINK_DISTANCE),
    );
  }
  return influence;
}

function applyForces(first: StarNode, second: StarNode, strength: number): void {
  // Avoids a division by zero when two nodes coincide.
  const length = distance(first, second) || 0.01;
  const spring = length < LINK_DISTANCE ? (length - REST_LENGTH) * SPRING_CONSTANT : 0;
  const repulsion = length < REPULSION_DISTANCE ? REPULSION / length ** 2 : 0;
  // Positive pulls the nodes together, negative pushes them apart. At 80 pixels the spring gives
  // (80 − 57.04) × 0.02 ≈ 0.46; at 30 it gives −0.54, and the repulsion takes off another 0.27.
  // Dividing by the length turns the offsets below into a direction.
  const pull = ((spring - repulsion) * strength) / length;
  const pullX = (second.x - first.x) * pull;
  const pullY = (second.y - first.y) * pull;
  first.vx += pullX;
  first.vy += pullY;
  second.vx -= pullX;
  second.vy -= pullY;
}

function damp(node: StarNode, isPulled: boolean): void {
  const speed = Math.hypot(node.vx, node.vy);
  // Slow nodes aren't damped, so the drift never dies out.
  const freeFactor = speed > FREE.driftSpeed ? FREE.damping : 1;
  // From a speed of about 2.9 the cap takes over: 4 is multiplied by 0.6 and becomes 2.4. At speed
  // 0 the quotient is infinite, so the damping is chosen.
  const factor = isPulled ? Math.min(PULLED.damping, PULLED.maxSpeed / speed) : freeFactor;
  node.vx *= factor;
  node.vy *= factor;
}

function move(node: StarNode, { width, height }: Size): void {
  const x = node.x + node.vx;
  const y = node.y + node.vy;
  node.x = clamp(x, MARGIN.side, width - MARGIN.side);
  node.y = clamp(y, MARGIN.top, height - MARGIN.bottom);
  // A difference means that the clamp stopped the node at a margin, so it turns back.
  if (node.x !== x) node.vx = -node.vx;
  if (node.y !== y) node.vy = -node.vy;
}

/** Advances the physics by one frame. */
export function stepNetwork(network: StarNetwork): void {
  const influence = spreadInfluence(network);
  // The weaker influence of a pair counts. No node moves until all forces are applied, so they are
  // all based on the same positions.
  forEachPair([...influence.keys()], (first, second) =>
    applyForces(first, second, Math.min(influence.get(first)!, influence.get(second)!)),
  );
  for (const node of network.nodes) {
    if (node === network.dragged) continue;
    damp(node, influence.has(node));
    move(node, network.size);
  }
}
