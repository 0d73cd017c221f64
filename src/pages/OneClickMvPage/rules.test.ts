/*
 * Checks when the form counts as complete, which subtitle colour the payload carries and which
 * ratios are offered. Each form starts with one audio and six images, which is complete as it
 * stands, so a case shows the effect of its own patch alone.
 */
import { expect, test } from 'vitest';
import { DEFAULT_ONE_CLICK_FORM, type OneClickMvForm } from '@/services/mv/model/oneClickMv';
import { isComplete, ONE_CLICK_ASPECT_RATIOS, offeredRatios, payloadOf } from './rules';

/**
 * The slots share one object, so nothing may change an asset in place.
 */
const assets = (count: number) => Array(count).fill({ key: 'k', name: '' });
const form = (patch: Partial<OneClickMvForm>) => ({
  ...DEFAULT_ONE_CLICK_FORM,
  audios: assets(1),
  images: assets(6),
  ...patch,
});

// The last two cases differ in `addSubtitle` alone: a malformed colour blocks the form once
// subtitles are on.
test.each<[Partial<OneClickMvForm>, boolean]>([
  [{}, true],
  [{ audios: [] }, false],
  [{ premiumMode: 'dance', images: [], faces: assets(1) }, false],
  [{ premiumMode: 'sing' }, false],
  [{ premiumMode: 'sing', faces: assets(1), images: assets(3) }, false],
  [{ premiumMode: 'sing_perform', faces: assets(1), images: [] }, true],
  [{ subtitleColor: 'red' }, true],
  [{ subtitleColor: 'red', addSubtitle: true }, false],
])('readiness, case %#', (patch, expected) => {
  expect(isComplete(form(patch))).toBe(expected);
});

test('the colour is sent as typed, and only with subtitles', () => {
  expect(payloadOf(form({ subtitleColor: '#aabbcc', addSubtitle: true })).subtitle_color).toBe('#aabbcc');
  expect(payloadOf(form({ subtitleColor: '#aabbcc' })).subtitle_color).toBe('#FFFFFF');
});

test('offers the known ratios in the server’s order, else all', () => {
  expect(offeredRatios(['9:16', '21:9', '1:1'])).toEqual(['9:16', '1:1']);
  expect(offeredRatios(['21:9'])).toEqual(ONE_CLICK_ASPECT_RATIOS);
});
