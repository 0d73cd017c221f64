/*
 * Checks the placement of the floating player and its effect menu with plain numbers. The cases
 * share one phone screen and override single measures of it, so each expected value follows from a
 * few known sizes.
 */
import { expect, test } from 'vitest';
import { placeAudioEffectMenu } from './effectMenuPlacement';
import {
  barOffsetsFromDot,
  clampLift,
  dotPlacement,
  dotPositionFromLift,
  liftAfterNavChange,
  panelHeightRange,
  type Screen,
} from './placement';

const phone: Screen = {
  width: 390,
  height: 800,
  safeTop: 20,
  safeBottom: 0,
  navHeight: 60,
  pageBarHeight: 0,
};
const resting = { offset: 0, offsetX: 0 };

test.each([
  ['bar', 56, 390, { offset: 656, offsetX: 0 }],
  ['bar', 56, 1000, { offset: 656, offsetX: 282 }],
  ['panel', 380, 390, { offset: 324, offsetX: 6 }],
] as const)('the %s of height %i stays on a screen %i wide', (view, height, width, farthest) => {
  // 9999 lies beyond every limit, so the result is the farthest lift allowed.
  expect(clampLift({ offset: 9999, offsetX: 9999 }, view, height, { ...phone, width })).toEqual(farthest);
});

test('the dot rests above the navigation or the safe area, and stays within the margins', () => {
  expect(dotPositionFromLift(resting, phone)).toMatchObject({ left: 14, top: 690 });
  expect(dotPositionFromLift(resting, { ...phone, navHeight: 0, safeBottom: 30 }).top).toBe(712);
  // Offsets count from the resting place at 14 and 690: 338 - 14 = 324 to the right and 690 - 28 =
  // 662 upwards.
  expect(dotPlacement({ left: 999, top: -50 }, phone)).toEqual({
    left: 338,
    top: 28,
    offset: 662,
    offsetX: 324,
  });
});

test.each([
  [300, 446],
  [740, 72],
])("a page's bar of %i px lifts the dot, but not onto the back button", (pageBarHeight, top) => {
  // The second bar is 440 px taller, which alone would put the dot at 446 - 440 = 6. The limit
  // holds it at 72.
  expect(dotPositionFromLift(resting, { ...phone, pageBarHeight }).top).toBe(top);
});

test('the bar opens on the centre line of the dot', () => {
  const dot = dotPositionFromLift({ offset: 200, offsetX: 564 }, { ...phone, width: 1000 });
  expect(barOffsetsFromDot(dot, { ...phone, width: 1000 })).toEqual({ offset: 200, offsetX: 100 });
});

test('the player keeps its height when the navigation goes, and is never covered when it returns', () => {
  expect(liftAfterNavChange(0, { ...phone, navHeight: 0 }, 60)).toBe(60);
  expect(liftAfterNavChange(60, phone, 0)).toBe(0);
  // 10 - 60 would be negative, so the lift stops at 0.
  expect(liftAfterNavChange(10, phone, 0)).toBe(0);
});

test('the panel grows up to the top line, and to 220 on any screen', () => {
  expect(panelHeightRange({ offset: 100, offsetX: 0 }, 380, phone)).toEqual({ min: 200, max: 604 });
  expect(panelHeightRange(resting, 380, { ...phone, height: 250 }).max).toBe(220);
});

test.each([
  ['above where it fits', 700, 800, { top: 372, maxHeight: 320 }],
  ['below a trigger near the top', 40, 800, { top: 78, maxHeight: 320 }],
  ['no lower than 120', 100, 220, { top: 8, maxHeight: 120 }],
])('the effect menu opens %s', (_, top, height, expected) => {
  const trigger = { left: 340, width: 30, top, bottom: top + 30 };
  // Centred, the menu would start at 355 - 138 = 217. The right margin moves it to 390 - 8 - 276 =
  // 106 in all three cases.
  expect(placeAudioEffectMenu(trigger, 320, { width: 390, height })).toEqual({ left: 106, ...expected });
});
