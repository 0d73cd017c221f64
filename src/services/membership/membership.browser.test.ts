/*
 * Checks the plain functions behind membership texts: recognising refusals in differently shaped
 * errors, wording them for the user, formatting prices and filling gaps in account replies. All
 * languages are loaded first, because the price tests name their language per call while the
 * refusal texts follow the current one.
 */
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { ApiError } from '@/services/api/replies';
import { UI_LANGUAGES } from '@/texts/languages';
import { i18next, loadTexts } from '@/texts/setup';
import { normalizeMembershipAccount } from './account';
import { friendlyErrorMessage, orderFailureMessage, parseMembershipError } from './errors';
import { formatPointsCost, formatUsesAndPoints, labelWithPointsCost } from './prices';

beforeAll(() => Promise.all(UI_LANGUAGES.map((language) => loadTexts(language))));

describe('refusals', () => {
  const points = 'MEMBERSHIP_POINTS_INSUFFICIENT';
  // The first word looks like a code but isn't a known one, so the search must go on to the
  // second. The two amounts cover both separators, `=` and `:`, and a decimal.
  const wrapped = 'MEMBERSHIP_ERROR: MEMBERSHIP_GRID_INSUFFICIENT required=5 available: 2.5';
  test.each([
    [
      { detail: { code: points, required: '12', available: 3 } },
      { code: points, message: '', required: 12, available: 3 },
    ],
    [
      { error: { error_code: points, error_message: 'm', action_key: 'a' } },
      { code: points, message: 'm', actionKey: 'a' },
    ],
    [
      new Error(wrapped),
      { code: 'MEMBERSHIP_GRID_INSUFFICIENT', message: wrapped, required: 5, available: 2.5 },
    ],
    [
      { detail: wrapped },
      { code: 'MEMBERSHIP_GRID_INSUFFICIENT', message: wrapped, required: 5, available: 2.5 },
    ],
    ['MEMBERSHIP_SOMETHING_ELSE', null],
    [undefined, null],
  ])('in %j are found', (error, expected) => {
    // `toEqual` ignores undefined properties, so the rows leave out amounts and action keys that
    // weren't found.
    expect(parseMembershipError(error)).toEqual(expected);
  });

  // The test below switches to English, and later tests shouldn't inherit that.
  afterAll(() => i18next.changeLanguage('zh-CN'));

  test('show their message in the current language, and nothing raw', async () => {
    // Stands for a refusal that a caller has already replaced by its text. It is recognised only
    // by comparison with the current language's texts, hence the fallback once English is active.
    const translated = new Error('积分不足');
    expect(friendlyErrorMessage({ code: points }, 'fallback')).toBe('积分不足');
    expect(friendlyErrorMessage(translated, 'fallback')).toBe('积分不足');
    expect(friendlyErrorMessage(new Error('duplicate key value'), 'fallback')).toBe('fallback');
    // The body has no membership code, so the base text is the fallback; only a positive
    // `returned_points` adds the note.
    const failed = (returned_points: number) => new ApiError('', 422, { detail: { returned_points } });
    expect(orderFailureMessage(failed(25), 'fallback')).toBe('fallback · 积分已退回');
    expect(orderFailureMessage(failed(0), 'fallback')).toBe('fallback');
    await i18next.changeLanguage('en');
    expect(friendlyErrorMessage({ code: points }, 'fallback')).toBe('Insufficient points');
    expect(friendlyErrorMessage(translated, 'fallback')).toBe('fallback');
  });
});

// 2.5 × 3 is 7.5 and becomes 8, while 50 × 1.1 must stay 55 despite its binary remainder.
test('prices are rounded up, without floating-point errors', () => {
  expect(formatPointsCost(2.5, { quantity: 3, language: 'en' })).toBe('8 Points');
  expect(formatPointsCost(50, { multiplier: 1.1, language: 'zh-CN' })).toBe('55积分');
  expect(formatPointsCost(10, { multiplier: 1.5, language: 'zh-TW' })).toBe('15積分');
  expect(formatPointsCost(undefined)).toBe('');
  expect(labelWithPointsCost('生成', '10积分')).toBe('生成\u00a0\u00a010积分');
  expect(labelWithPointsCost('生成', '')).toBe('生成');
});

// Free uses are spent first: 4 actions with 1 free leave 3 paid ones, 30 points. Surplus free uses
// are cut to the count. If paid actions remain and their price is unknown, the text is empty and
// doesn't name the free part alone.
test.each([
  [4, 1, 10, 'zh-CN', '1次数 + 30积分'],
  [1, 5, 10, 'en', '1 use'],
  [3, 2, 10, 'en', '2 uses + 10 Points'],
  [3, 0, undefined, 'en', ''],
  [3, 1, undefined, 'en', ''],
])('of %i uses with %i free at %s points, in %s: "%s"', (count, free, points, language, expected) => {
  expect(formatUsesAndPoints(count, free, points, language)).toBe(expected);
});

// The quota comes from the flat older field, here a numeric string, and the scope `all` is read as
// `published`.
test('an account reply may lack anything, and the older quota fields count', () => {
  const account = normalizeMembershipAccount({
    music_generation_available: '3',
    music_download_scope: 'all',
  });
  expect(account).toMatchObject({
    points_balance: 0,
    status: '',
    music_download_scope: 'published',
    music_generation_quota: { available: 3, next_reset_at: '', sources: [] },
  });
});
