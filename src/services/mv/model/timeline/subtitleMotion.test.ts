/*
 * Pins exact results of the motion functions, because a changed constant would alter the look of
 * existing subtitles.
 */
import { expect, it } from 'vitest';
import { artFade, glyphHash, impactPulse, mixHexColor, splitGlyphs } from './subtitleMotion';

it('computes the same values on every device', () => {
  expect([0, 1].map((index) => glyphHash('abc', index, 11).toFixed(5))).toEqual(['0.99166', '0.54226']);
  expect(mixHexColor('#FFFFFF', '#777873', 0.62)).toBe('#ababa8');
  expect(artFade(0.9)).toBeCloseTo(0.5);
  // The second of eight beats at density 1. At density 0 the beats are 0.16 and 0.78, so little
  // pulse is left here.
  expect(impactPulse(0.16 + 0.62 / 7, 1)).toBeCloseTo(1);
  expect(impactPulse(0.16 + 0.62 / 7, 0)).toBeLessThan(0.01);
  expect(splitGlyphs('a 🎵')).toEqual(['a', '\u00a0', '🎵']);
});
