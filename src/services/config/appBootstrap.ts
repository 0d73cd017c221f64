import { storedRecord } from '@/lib/storage/storedRecord';
import { isRecord } from '@/lib/values';
import type { DiscoverModuleConfig } from './discoverModules/config';
import { fetchDiscoverModules, readDiscoverModulesCache } from './discoverModules/list';
import { type DiscoverModulePreference, readDiscoverModulePreferences } from './discoverModules/preferences';
import { DEFAULT_FEATURE_TOGGLES } from './featureToggles/defaults';
import { resolveFeatureToggles } from './featureToggles/resolution';
import type { FeatureToggle } from './featureToggles/rules';
import { type VisibilityContext, visibilityKeyParts } from './visibilityContext';

/** The server's data for the app's frame and the discover page, for one account and app version. */
export interface AppBootstrapSnapshot {
  scopeKey: string;
  fetchedAt: number;
  visibilityContext: VisibilityContext;
  featureToggles: FeatureToggle[];
  /** Only toggles that the server has returned, never built-in ones: this list alone opens gated pages. */
  featureAccessToggles: FeatureToggle[];
  discoverModules: DiscoverModuleConfig[];
  discoverPreferences: DiscoverModulePreference[];
}

const USABLE_MS = 300_000;
const LISTS = ['featureToggles', 'featureAccessToggles', 'discoverModules', 'discoverPreferences'];

/** Identifies the account in cache keys, with its region, since the modules depend on that. */
export const bootstrapAccountKey = (authUid: string, profileId: string, regionCode: unknown): string =>
  [authUid, profileId, (typeof regionCode === 'string' && regionCode.toUpperCase()) || 'GLOBAL'].join(':');

export const bootstrapScopeKey = (accountKey: string, context: VisibilityContext): string =>
  [accountKey, ...visibilityKeyParts(context)].join(':');

const bootstrapStorageKey = (scopeKey: string): string =>
  `vesaro_app_bootstrap_v1:${encodeURIComponent(scopeKey)}`;

const stored = (scopeKey: string) =>
  storedRecord<AppBootstrapSnapshot>(bootstrapStorageKey(scopeKey), (parsed) =>
    isRecord(parsed) && parsed.scopeKey === scopeKey && LISTS.every((name) => Array.isArray(parsed[name]))
      ? (parsed as unknown as AppBootstrapSnapshot)
      : null,
  );

/** Of any age, for when the server doesn't answer. */
export const readLastBootstrapSnapshot = (scopeKey: string): AppBootstrapSnapshot | null =>
  stored(scopeKey).read();

export function readBootstrapSnapshot(scopeKey: string): AppBootstrapSnapshot | null {
  const snapshot = readLastBootstrapSnapshot(scopeKey);
  return snapshot && Date.now() - snapshot.fetchedAt <= USABLE_MS ? snapshot : null;
}

export const saveBootstrapSnapshot = (snapshot: AppBootstrapSnapshot): boolean =>
  stored(snapshot.scopeKey).write(snapshot);

/** Used until the server has answered: the default tabs, and the modules if they are already known. */
export const provisionalSnapshot = (
  accountKey: string,
  context: VisibilityContext,
): AppBootstrapSnapshot => ({
  scopeKey: bootstrapScopeKey(accountKey, context),
  fetchedAt: 0,
  visibilityContext: context,
  featureToggles: [...DEFAULT_FEATURE_TOGGLES],
  featureAccessToggles: [],
  discoverModules: readDiscoverModulesCache(context, accountKey) ?? [],
  discoverPreferences: [],
});

/**
 * Requests all parts in parallel. A part that can't be loaded stays as in `known`; `fromServer` is then
 * false, and the next call has to request it again.
 */
export async function loadBootstrapSnapshot(
  accountKey: string,
  profileId: string,
  context: VisibilityContext,
  known: AppBootstrapSnapshot | null,
): Promise<{ snapshot: AppBootstrapSnapshot; fromServer: boolean }> {
  const [resolution, modules, preferences] = await Promise.all([
    resolveFeatureToggles(context, accountKey),
    fetchDiscoverModules(context, accountKey),
    readDiscoverModulePreferences(profileId).catch((error) => {
      console.error('[DiscoverModules] Failed to load user preferences:', error);
      return null;
    }),
  ]);
  const toggles = resolution.source === 'remote' ? null : known;
  return {
    fromServer: resolution.source === 'remote' && modules !== null && preferences !== null,
    snapshot: {
      scopeKey: bootstrapScopeKey(accountKey, context),
      fetchedAt: Date.now(),
      visibilityContext: context,
      featureToggles: toggles?.featureToggles ?? resolution.toggles,
      featureAccessToggles: toggles?.featureAccessToggles ?? resolution.accessToggles,
      discoverModules: modules ?? known?.discoverModules ?? [],
      discoverPreferences: preferences ?? known?.discoverPreferences ?? [],
    },
  };
}
