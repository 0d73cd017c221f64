import { expect, test } from 'vitest';
import { layOutTour } from '@/components/overlays/GuidedTour/tourLayout';
import { unionRect } from '@/lib/gestures/geometry';
import { MUSIC_STUDIO_GUIDE_STEPS } from '../guide/steps';
import { isKeyboardOpening, stageScale } from './stage';

const PHONE = { width: 390, height: 844 };
const [BELOW, ABOVE] = MUSIC_STUDIO_GUIDE_STEPS;
const targetAt = (top: number) => ({ left: 30, top, width: 300, height: 80 });

test.each([
  [390, 844, 0.97],
  [360, 800, 0.915],
  [0, 800, 1],
  [390, Number.NaN, 1],
])('a screen of %d × %d shows the stage at %d', (width, height, scale) => {
  expect(stageScale(width, height)).toBeCloseTo(scale, 3);
});

test('distinguishes an on-screen keyboard from a rotation', () => {
  expect(isKeyboardOpening(PHONE, { width: 390, height: 544 })).toBe(true);
  expect(isKeyboardOpening(PHONE, { width: 844, height: 390 })).toBe(false);
});

test('the spotlight has its margin and least size, and stays clear of the edges', () => {
  expect(layOutTour(BELOW, targetAt(0), PHONE).spotlight).toEqual({
    left: 16,
    top: 12,
    width: 328,
    height: 142,
  });
  expect(layOutTour(BELOW, targetAt(0), { width: 320, height: 844 }).spotlight?.left).toBe(12);
});

test.each([
  ['below', BELOW, 181, 326],
  ['above, for want of room below', BELOW, 631, 364],
  ['above', ABOVE, 631, 364],
  ['below, for want of room above', ABOVE, 181, 326],
])('the card stands %s', (_name, step, targetTop, cardTop) => {
  expect(layOutTour(step, targetAt(targetTop), PHONE).card.top).toBe(cardTop);
});

test('without a drawn target the card is centred over a closed veil', () => {
  const target = unionRect([{ ...targetAt(0), height: 0 }]);
  expect(layOutTour(BELOW, target, PHONE)).toEqual({
    spotlight: null,
    card: { left: 28, top: 844 * 0.46, width: 334 },
  });
});
