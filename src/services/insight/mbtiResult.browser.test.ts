/*
 * Checks the path of a test result from the payload through the device's storage to the screen's
 * bars and texts. The storage tests switch accounts by rewriting the stored session, then look at
 * which result each account gets. They run in order within one storage, so each step builds on
 * what the earlier ones left there.
 */
import { beforeEach, expect, test } from 'vitest';
import { clearPendingMbtiResult, loadPendingMbtiResult, resolveMbtiResult } from './mbtiResult';
import { buildMbtiAmbiguityNotice, getMbtiTypeDescription } from './mbtiTexts';
import { buildMbtiDimensionBars, toMbtiProfileFields } from './model/mbtiDimensions';
import { PENDING_MBTI_RESULT_KEY, savePendingMbtiResult } from './model/pendingMbtiResult';

const entry = (dimension: string, highPercent: number) => ({
  dimension,
  highPercent,
  lowPercent: 100 - highPercent,
  isAmbiguous: false,
});
const dimensions = [entry('I/E', 52.5), entry('N/S', 70), entry('T/F', 62.5), entry('J/P', 55.5)];
/**
 * The order of the keys matters: a pending result is cleared only if its JSON equals that of the
 * saved one.
 */
const fields = { mbti_type: 'INTJ', mbti_dimensions: dimensions };

const signInAs = (id: string) =>
  localStorage.setItem('vesaro-app-auth', JSON.stringify({ access_token: 'token', user: { id } }));

beforeEach(() => localStorage.clear());

test('a payload keeps the first entry of each pair', () => {
  // E/I is the same pair as I/E, so the later entry with 99 is dropped, and so is the null.
  expect(
    toMbtiProfileFields({ mbtiType: 'INTJ', dimensions: [...dimensions, entry('E/I', 99), null] }),
  ).toEqual(fields);
});

test.each([
  undefined,
  { mbtiType: '', dimensions },
  { mbtiType: 'INTJ', dimensions: dimensions.slice(1) },
  { mbtiType: 'INTJ', dimensions: 'I/E' },
])('an incomplete payload is refused (%#)', (payload) => {
  expect(() => toMbtiProfileFields(payload)).toThrow('不完整');
});

test('bars and notice keep the order of the letters; a missing pair is uncertain', () => {
  const bars = buildMbtiDimensionBars(dimensions.slice(0, 3));
  expect(bars.map(({ dominantLabel, thumbPos }) => [dominantLabel, thumbPos])).toEqual([
    ['I', 52.5],
    ['N', 30],
    ['T', 62.5],
    ['J', 50],
  ]);
  // The I/E entry has isAmbiguous false and is still listed, so the flag alone doesn't decide. The
  // dots in the pattern leave the brackets to the texts.
  expect(buildMbtiAmbiguityNotice(bars)).toMatch(/E\/I.47\.5% \/ 52\.5%.+J\/P.50% \/ 50%/);
});

test.each([
  ['INTJ', 3],
  ['A B', 0],
])('%s is described with %i keywords', (type, count) => {
  expect(getMbtiTypeDescription(type).keywords).toHaveLength(count);
});

test("a pending result is its account's alone, and is newer than the profile's until that has it", () => {
  const older = { ...fields, mbti_type: 'ESFP' };
  signInAs('anna');
  savePendingMbtiResult(fields, 'anna');
  // Has no effect, as the ESFP result isn't the pending one.
  clearPendingMbtiResult(older);
  expect(resolveMbtiResult(older).mbtiType).toBe('INTJ');
  signInAs('ben');
  expect(resolveMbtiResult(null)).toEqual({ mbtiType: '', mbtiDimensions: [] });
  savePendingMbtiResult({ ...fields, mbti_type: 'ENTP' }, 'ben');
  expect(resolveMbtiResult(older).mbtiType).toBe('ENTP');
  signInAs('anna');
  expect(resolveMbtiResult(older).mbtiType).toBe('INTJ');
  clearPendingMbtiResult(fields);
  expect(resolveMbtiResult(older).mbtiType).toBe('ESFP');
});

test('a result without an account goes only to whoever signs in next, unless they have a later one', () => {
  // Writes the record without an owner; the additional display_name must not come back when it is
  // loaded.
  const testSignedOut = () =>
    localStorage.setItem(PENDING_MBTI_RESULT_KEY, JSON.stringify({ ...fields, display_name: 'x' }));
  testSignedOut();
  signInAs('ben');
  // Loading moves the record to ben, which is why anna finds nothing afterwards.
  expect(loadPendingMbtiResult()).toEqual(fields);
  signInAs('anna');
  expect(loadPendingMbtiResult()).toBeNull();

  signInAs('ben');
  const later = { ...fields, mbti_tested_at: '2025-01-01T00:00:00.000Z' };
  savePendingMbtiResult(later, 'ben');
  testSignedOut();
  // The result without a time counts as the older one and is discarded when ben's is loaded.
  // Clearing his then leaves nothing.
  clearPendingMbtiResult(later);
  expect(loadPendingMbtiResult()).toBeNull();
});
