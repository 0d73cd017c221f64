import { expect, test } from 'vitest';
import { DrawingPace } from './drawingPace';

test.each([
  [3, 1.6],
  [0.75, 1],
  [undefined, 1],
])('a device with the pixel ratio %s is drawn for at %s', (device, drawn) => {
  expect(new DrawingPace(device).pixelRatio).toBe(drawn);
});

test('a slow device gets a coarser image twice, and fewer frames from then on', () => {
  const pace = new DrawingPace(2);
  const after = (slow: number, quick = 0) => {
    for (let frame = 0; frame < quick; frame += 1) pace.note(30);
    for (let frame = 0; frame < slow; frame += 1) pace.note(50);
    return [pace.pixelRatio, Math.round(1000 / pace.frameMs)].map((value) => Number(value.toFixed(2)));
  };
  expect(after(7)).toEqual([1.6, 45]);
  expect(after(7, 7)).toEqual([1.6, 45]);
  expect(after(1)).toEqual([1.4, 36]);
  expect(after(8)).toEqual([1.25, 36]);
  expect(after(20)).toEqual([1.25, 36]);
});
