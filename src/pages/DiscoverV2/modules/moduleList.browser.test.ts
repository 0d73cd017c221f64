/*
 * Checks which modules `listModules` returns and in what order. Each case lays a few fields over a
 * plain snapshot, and only the resulting ids are compared.
 */
import { expect, test } from 'vitest';
import type { AppBootstrapSnapshot } from '@/services/config/appBootstrap';
import { normalizeDiscoverModule } from '@/services/config/discoverModules/config';
import type { FeatureToggle } from '@/services/config/featureToggles/rules';
import { listModules, withPin } from './moduleList';

/**
 * The rows are out of order on purpose. m3 and m2 share the order 2, which shows how ties fall; m5
 * is hidden on the web, and m10 has no definition, so neither may appear.
 */
const discoverModules = [
  { module_key: 'm7', default_sort_order: 9 },
  { module_key: 'm3', default_sort_order: 2 },
  { module_key: 'm2', default_sort_order: 2 },
  { module_key: 'm4', default_sort_order: 1 },
  { module_key: 'm5', show_on_web: false },
  { module_key: 'm10' },
].map(normalizeDiscoverModule);
/**
 * With this switch off m4 is shown. The other cases don't send it, so m4 is missing from their
 * results.
 */
const baziOpen = [{ module_key: 'app_feature_03', is_enabled: false }] as FeatureToggle[];

test.each<[string, Partial<AppBootstrapSnapshot>, string[]]>([
  ['equal orders stay as sent', { featureToggles: baziOpen }, ['m4', 'm3', 'm2', 'm7']],
  ['a missing hide switch counts as on', {}, ['m3', 'm2', 'm7']],
  ['the latest pin leads', { discoverPreferences: withPin(withPin([], 'm2'), 'm7') }, ['m7', 'm3', 'm2']],
])('%s', (_, given, expected) => {
  const snapshot: AppBootstrapSnapshot = {
    scopeKey: '',
    fetchedAt: 0,
    visibilityContext: { surface: 'web', appVersion: null, appBuild: null },
    featureToggles: [],
    featureAccessToggles: [],
    discoverPreferences: [],
    discoverModules,
    ...given,
  };
  expect(listModules(snapshot).map(({ id }) => id)).toEqual(expected);
});
