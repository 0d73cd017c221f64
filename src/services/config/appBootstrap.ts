import { storedRecord } from '@/lib/storage/storedRecord';
import { isRecord } from '@/lib/values';
import type { DiscoverModuleConfig } from './discoverModules/config';
import { fetchDiscoverModules, readDiscoverModulesCache } from './discoverModules/list';
import { type DiscoverModulePreference, readDiscoverModulePreferences } from './discoverModules/preferences';
import { DEFAULT_FEATURE_TOGGLES } from './featureToggles/defaults';
import { resolveFeatureToggles } from './featureToggles/resolution';
import type { FeatureToggle } from './featureToggles/rules';
import { type VisibilityContext, visibilityKeyParts } from './visibilityContext';

/** What the frame and the discover page need of the server, for one account on one version of the app. */
export interface AppBootstrapSnapshot {
  scopeKey: string;
  fetchedAt: number;
  visibilityContext: VisibilityContext;
  featureToggles: FeatureToggle[];
  /** Only what the server itself has answered: gated pages open by this list alone. */
  featureAccessToggles: FeatureToggle[];
  discoverModules: DiscoverModuleConfig[];
  discoverPreferences: DiscoverModulePreference[];
}

const USABLE_MS = 300_000;
const LISTS = ['featureToggles', 'featureAccessToggles', 'discoverModules', 'discoverPreferences'];

/** Names the account: another region of the same account can have other modules. */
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

/** Used until the server has answered: the usual tabs, and the modules if they are there already. */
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
 * Asks the server for everything at once. What it doesn't answer stays as in `known`, and `fromServer` is false: the
 * next call has to ask again.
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
