/*
 * Paints one frame of the star network onto a canvas and leaves the network itself unchanged.
 * Links come first, so the nodes cover their ends. The time only drives the pulse of the nodes.
 */
import { distance } from '@/lib/gestures/geometry';
import { forEachPair, LINK_DISTANCE, type StarColor, type StarNetwork } from './starNetwork';

const COLORS: Record<StarColor, string> = { violet: '#bf93f1', amber: '#f98942', blue: '#16b3eb' };
const LINK = { resting: { alpha: 0.26, width: 0.6 }, active: { alpha: 0.6, width: 1 } };
/** Two halos and the core; their sizes and opacities are multiples of the node's. */
const DISCS = [
  { scale: 3.2, alpha: 0.06 },
  { scale: 1.8, alpha: 0.16 },
  { scale: 1, alpha: 1 },
];
const ACTIVE_NODE = { growth: 1.4, ringRadius: 10, ringAlpha: 0.5 };
const PULSE_MS_PER_RADIAN = 900;

export function drawStarNetwork(
  context: CanvasRenderingContext2D,
  network: StarNetwork,
  timeMs: number,
): void {
  const { nodes, size, dragged, hovered } = network;
  // Without a drag or hover the set holds just null, which matches no node.
  const active = new Set([dragged, hovered]);
  context.clearRect(0, 0, size.width, size.height);

  forEachPair(nodes, (first, second) => {
    const length = distance(first, second);
    if (length >= LINK_DISTANCE) return;
    const { alpha, width } = active.has(first) || active.has(second) ? LINK.active : LINK.resting;
    // A link fades to nothing as it nears the limit, so it doesn't pop in or out. At 46 pixels a
    // resting link has 0.5 × 0.26 = 0.13.
    context.globalAlpha = (1 - length / LINK_DISTANCE) * alpha;
    context.lineWidth = width;
    context.strokeStyle = COLORS[first.color];
    context.beginPath();
    context.moveTo(first.x, first.y);
    context.lineTo(second.x, second.y);
    context.stroke();
  });

  for (const node of nodes) {
    // Only traces the path; the caller fills or strokes it.
    const traceCircle = (radius: number, alpha: number) => {
      context.globalAlpha = alpha;
      context.beginPath();
      context.arc(node.x, node.y, radius, 0, 2 * Math.PI);
    };
    // Swings between 0.18 and 0.9, about every 5.7 seconds; the phase keeps nodes out of step.
    const brightness = 0.9 * (0.6 + 0.4 * Math.sin(timeMs / PULSE_MS_PER_RADIAN + node.phase));
    const radius = node.radius + (active.has(node) ? ACTIVE_NODE.growth : 0);
    context.fillStyle = COLORS[node.color];
    for (const disc of DISCS) {
      traceCircle(radius * disc.scale, brightness * disc.alpha);
      context.fill();
    }
    if (active.has(node)) {
      context.strokeStyle = COLORS[node.color];
      context.lineWidth = 1;
      traceCircle(ACTIVE_NODE.ringRadius, ACTIVE_NODE.ringAlpha);
      context.stroke();
    }
  }
}
