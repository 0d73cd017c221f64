/*
 * Runs the loading of feature toggles in a browser against a test backend whose replies can be
 * replaced by faults. The tests follow the chain from own API to table to built-in list, then the
 * cache in front of it. Recorded calls show which source was asked, so each test starts with an
 * emptied record.
 */
import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { getAuthUid } from '@/platform/storedSession';
import { defaultVisibilityContext } from '../visibilityContext';
import { loadFeatureTogglesCached, readFeatureTogglesCache } from './cache';
import { fetchRemoteFeatureToggles, resolveFeatureToggles } from './resolution';
import { isFeatureStrictlyEnabled } from './rules';

const API = '/api/feature-toggles';
const TABLE = '/rest/v1/feature_toggles';
const web = defaultVisibilityContext();
const keys = (toggles: { module_key: string }[]) => toggles.map(({ module_key }) => module_key);

/**
 * Compares by prefix, because recorded paths include the query string.
 */
const callsTo = async (path: string) => (await world.calls()).filter((call) => call.path.startsWith(path));

// The sign-in comes before forgetCalls, so that its own requests aren't counted.
beforeEach(async () => {
  localStorage.clear();
  await signInAsNewAccount();
  await world.forgetCalls();
});
afterEach(() => world.clearFaults());

test('two screens that ask at once share one request', async () => {
  // One call has to find out its context and the other brings it. In a browser both get web
  // without version or build, hence the same request key and the very same result object.
  const [first, second] = await Promise.all([resolveFeatureToggles(), resolveFeatureToggles(web)]);
  expect(first).toBe(second);
  expect(first.source).toBe('remote');
  expect(isFeatureStrictlyEnabled(first.accessToggles, 'app_memo_time_travel')).toBe(true);
  expect(await callsTo(API)).toMatchObject([{ path: `${API}?surface=web&project=app` }]);
});

test('without the own API the table is used; without both, the built-in list opens no gated page', async () => {
  await world.addFault({ path: API, status: 503 });
  const fromTable = await resolveFeatureToggles();
  expect(fromTable.source).toBe('remote');
  expect(keys(fromTable.toggles)).toContain('app_memo_time_travel');
  // The list for guards doesn't fall back to the table, although the table still answers here.
  expect(await fetchRemoteFeatureToggles()).toEqual([]);

  // A table without rows counts as not loaded, unlike an empty list of the API.
  await world.addFault({ path: TABLE, status: 200, body: [] });
  const builtIn = await resolveFeatureToggles();
  expect(builtIn).toMatchObject({ source: 'default', accessToggles: [] });
  // 9 tabs, 5 entry cards and 4 pages.
  expect(builtIn.toggles).toHaveLength(18);
});

test('an empty list of the own API is an answer', async () => {
  await world.addFault({ path: API, status: 200, body: { data: [] } });
  expect(await resolveFeatureToggles()).toEqual({ source: 'remote', toggles: [], accessToggles: [] });
  expect(await callsTo(TABLE)).toEqual([]);
});

test('a cached list is returned at once, however old, and refreshed in the background', async () => {
  const scope = getAuthUid()!;
  await world.addFault({ path: API, status: 503 });
  await world.addFault({ path: TABLE, status: 500, body: {} });
  expect(keys(await loadFeatureTogglesCached())).toHaveLength(18);

  await world.clearFaults();
  const key = Object.keys(localStorage).find((name) => name.startsWith('vesaro_feature_toggles_app'))!;
  expect(key).toBe(`vesaro_feature_toggles_app_${scope}_web_any_any`);
  // A timestamp of 1 is a millisecond after the start of 1970, so the entry is older than any
  // sensible limit.
  localStorage.setItem(key, JSON.stringify({ toggles: [{ module_key: 'old' }], timestamp: 1 }));
  expect(keys(await loadFeatureTogglesCached())).toEqual(['old']);
  // The refresh ends some time after the old list was returned, hence the polling.
  await expect.poll(() => keys(readFeatureTogglesCache(web, scope)!)).toContain('app_my');
});

test("a captive portal's page is no answer", async () => {
  for (const path of [API, TABLE])
    await world.addFault({ path, status: 200, body: '<html>Room number?</html>' });
  expect(await resolveFeatureToggles()).toMatchObject({ source: 'default' });
});
