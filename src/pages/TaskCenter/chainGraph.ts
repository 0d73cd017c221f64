import type { TaskChainNode } from '@/services/tasks/taskOverview';

export const GRAPH_WIDTH = 1000;
export const GRAPH_HEIGHT = 214;

const ROWS = [54, 120, 66, 128];
const START: TaskChainNode = { key: 'start', title: '0', threshold: 0, progress: 0, completed: true };

export interface GraphPoint {
  node: TaskChainNode;
  xPercent: number;
  y: number;
  state: 'start' | 'done' | 'current' | 'ahead';
}

function marginPercent(count: number): number {
  if (count <= 4) return 15;
  return count === 5 ? 12 : 9;
}

/** The chain's nodes behind a start node, zigzagging across the box. */
export function graphPoints(chainNodes: readonly TaskChainNode[]): GraphPoint[] {
  const nodes = [START, ...chainNodes];
  const margin = marginPercent(nodes.length);
  const current = nodes.find(({ completed }) => !completed);

  function stateOf(node: TaskChainNode): GraphPoint['state'] {
    if (node === START) return 'start';
    if (node.completed) return 'done';
    return node === current ? 'current' : 'ahead';
  }

  return nodes.map((node, index) => ({
    node,
    xPercent: nodes.length === 1 ? 50 : margin + (index * (100 - 2 * margin)) / (nodes.length - 1),
    y: ROWS[index % ROWS.length]!,
    state: stateOf(node),
  }));
}

function curveState(from: GraphPoint, to: GraphPoint) {
  if (to.node.completed) return 'complete';
  return from.node.completed || to.state === 'current' ? 'active' : undefined;
}

export const graphCurves = (points: readonly GraphPoint[]) =>
  points.slice(1).map((to, index) => {
    const from = points[index]!;
    const startX = (from.xPercent * GRAPH_WIDTH) / 100;
    const endX = (to.xPercent * GRAPH_WIDTH) / 100;
    const middleX = (startX + endX) / 2;
    return {
      key: `${from.node.key}-${to.node.key}`,
      path: `M${startX} ${from.y} C${middleX} ${from.y} ${middleX} ${to.y} ${endX} ${to.y}`,
      state: curveState(from, to),
    };
  });
