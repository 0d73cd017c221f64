/*
 * Tests the node count, the grabbing and pulling of nodes, and the bounce at the edge. Motionless
 * nodes on one line make the direction of each movement predictable.
 */
import { expect, test } from 'vitest';
import { createNetwork, nodeAt, stepNetwork } from './starNetwork';

/** Creates motionless nodes on a horizontal line. */
function networkAt(...positions: number[]) {
  const network = createNetwork({ width: 1000, height: 800 });
  network.nodes = positions.map((x) => ({ ...network.nodes[0]!, x, y: 300, vx: 0, vy: 0 }));
  return network;
}

// The areas give about 21, 50 and 72 nodes before the limits of 38 and 70 apply.
test.each([
  [390, 844, 38],
  [1000, 800, 50],
  [1280, 900, 70],
])('a window of %i × %i has %i nodes', (width, height, count) => {
  expect(createNetwork({ width, height }).nodes).toHaveLength(count);
});

test('a drag moves the nearest node within reach, and affects nodes up to four links away', () => {
  const network = networkAt(100, 190, 270, 340, 405, 490);
  // The first node is 27 pixels away, just out of reach; from 120 it is 20.
  expect(nodeAt(network, { x: 127, y: 300 })).toBeNull();
  network.dragged = nodeAt(network, { x: 120, y: 300 });
  const before = network.nodes.map(({ x }) => x);
  stepNetwork(network);
  expect(network.nodes.map(({ x }, index) => Math.sign(x - before[index]!))).toEqual([0, -1, -1, -1, -1, 0]);
});

test('a node bounces off the margin', () => {
  const network = networkAt(12.1);
  network.nodes[0]!.vx = -0.4;
  stepNetwork(network);
  expect(network.nodes[0]).toMatchObject({ x: 12, vx: 0.4 });
});
