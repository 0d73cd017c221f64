/*
 * Compares the three ways to read a toggle on the same lists, then the built-in list with the tabs
 * used when there is no list. The table shows where they differ: a missing toggle, an empty list
 * and a value that isn't a boolean.
 */
import { expect, test } from 'vitest';
import { DEFAULT_FEATURE_TOGGLES } from './defaults';
import {
  type FeatureToggle,
  type FeatureToggleKey,
  isFeatureEnabled,
  isFeatureStrictlyEnabled,
  isNavTabEnabled,
} from './rules';

/**
 * The cast allows values that the type forbids, such as the text "true", which only the strict
 * check refuses.
 */
const toggle = (key: string, isEnabled: unknown) =>
  ({ module_key: key, is_enabled: isEnabled }) as FeatureToggle;

test.each<[string, FeatureToggle[], FeatureToggleKey, object]>([
  ['no list', [], 'app_circles', { lenient: true, strict: false, tab: false }],
  ['no list', [], 'app_music', { lenient: true, strict: false, tab: true }],
  ['not in the list', [toggle('app_my', true)], 'app_music', { lenient: true, strict: false, tab: false }],
  ['on', [toggle('app_music', true)], 'app_music', { lenient: true, strict: true, tab: true }],
  ['off', [toggle('app_music', false)], 'app_music', { lenient: false, strict: false, tab: false }],
  ['"true"', [toggle('app_music', 'true')], 'app_music', { lenient: true, strict: false, tab: true }],
])('%s: %j, %s', (_, toggles, key, expected) => {
  expect({
    lenient: isFeatureEnabled(toggles, key),
    strict: isFeatureStrictlyEnabled(toggles, key),
    tab: isNavTabEnabled(toggles, key),
  }).toEqual(expected);
});

test('the built-in list shows the same tabs as no list', () => {
  const tabs = DEFAULT_FEATURE_TOGGLES.filter(({ module_type }) => module_type === 'nav');
  for (const { module_key } of tabs) {
    const key = module_key as FeatureToggleKey;
    // For example, circles is off in the list and not among the fallback tabs, so both sides are
    // false.
    expect(isNavTabEnabled(DEFAULT_FEATURE_TOGGLES, key)).toBe(isNavTabEnabled([], key));
  }
});
