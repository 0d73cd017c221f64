/*
 * Checks which pixels attract the dust, and how the length of a hold decides the photo's opacity
 * over time.
 */
import { expect, test } from 'vitest';
import { createDarkroom, enterPhase, photoOpacity, releaseCharge, stepDarkroom } from './darkroom';
import { sampleImageTargets } from './particles';

const grayRow = (...levels: number[]) => ({
  data: new Uint8ClampedArray(levels.flatMap((level) => [level, level, level, 255])),
  width: levels.length,
  height: 1,
});

test('targets fall on bright pixels only, and a dark photo has none', () => {
  // Multiplying by the four columns turns x back into a column. Level 70 is a luminance of 0.27,
  // below the minimum of 0.3.
  const columns = sampleImageTargets(grayRow(0, 70, 255, 0), 200).map(({ x }) => Math.floor(4 * x));
  expect(new Set(columns)).toEqual(new Set([2]));
  expect(sampleImageTargets(grayRow(0, 70), 200)).toEqual([]);
});

test.each([
  { frames: 21, opacities: [0, 0, 0, 0, 0, 0] },
  { frames: 22, opacities: [0.26, 0.74, 1, 1, 1, 1] },
])('the photo after a hold of $frames frames, second by second', ({ frames, opacities }) => {
  const room = createDarkroom();
  enterPhase(room, 'charging');
  for (let frame = 0; frame < frames; frame++) stepDarkroom(room, 0.016);
  releaseCharge(room);
  // The sixth second starts the dissolve at full opacity, and the seventh ends it, hence the added
  // 0.
  for (const opacity of [...opacities, 0]) {
    stepDarkroom(room, 1);
    expect(photoOpacity(room)).toBeCloseTo(opacity);
  }
  expect(room.phase).toBe('idle');
});
