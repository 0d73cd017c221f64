import { expect, test } from 'vitest';
import {
  endingBy,
  interpolateCameraPose,
  keyframeFields,
  withFieldValue,
  withKeyframeAt,
} from './cameraPath';

const keyframe = (time: number, x: number) => ({ time, x, y: 0, rx: 0, ry: 0, distance: 10 });
const PATH = [keyframe(2, 0), keyframe(6, 8), keyframe(6, -4), keyframe(10, 4)];
const field = (name: string) => keyframeFields(12).find((candidate) => candidate.name === name)!;

test.each([
  [0, 0],
  [3, 1.25],
  [6, 8],
  [8, 0],
  [99, 4],
])('at %d s the camera stands at x = %d', (time, x) => expect(interpolateCameraPose(PATH, time).x).toBe(x));

test.each([
  ['x', 99, 12],
  ['ry', 99, 99],
  ['distance', 0, 25],
  ['distance', 1, 5],
  ['rx', Number.NaN, 0],
])('entering into %s %d stores %d', (name, entered, stored) => {
  expect(withFieldValue(PATH, 0, field(name), entered)[0]).toHaveProperty(name, stored);
});

test('edits keep the path in order and within its duration', () => {
  expect(withFieldValue(PATH, 0, field('time'), 99).at(-1)).toEqual(keyframe(12, 0));
  expect(withKeyframeAt(PATH, 4)[1]).toEqual(keyframe(4, 4));
  expect(endingBy(PATH, 5).map(({ time }) => time)).toEqual([2, 5, 5, 5]);
});
