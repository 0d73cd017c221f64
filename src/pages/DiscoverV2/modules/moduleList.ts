/*
 * Turns a bootstrap snapshot into the ordered list of modules to show, and handles the pin within
 * the preference rows. `listModules` finds the pin through `pinnedModuleKey`; `withPin` builds the
 * rows that a later call will read. All of them leave their input unchanged.
 */
import type { AppBootstrapSnapshot } from '@/services/config/appBootstrap';
import type { DiscoverModuleConfig } from '@/services/config/discoverModules/config';
import type { DiscoverModulePreference } from '@/services/config/discoverModules/preferences';
import { isDiscoverModuleVisible } from '@/services/config/discoverModules/visibility';
import { isFeatureEnabled } from '@/services/config/featureToggles/rules';
import { defaultVisibilityContext } from '@/services/config/visibilityContext';
import { isModuleKey, type ModuleKey } from './definitions';

export interface ShownModule {
  id: ModuleKey;
  config: DiscoverModuleConfig;
  isPinned: boolean;
}

/**
 * The first pinned row wins, should several be marked.
 */
export const pinnedModuleKey = (preferences: readonly DiscoverModulePreference[]): string | null =>
  preferences.find((row) => row.is_pinned)?.module_key ?? null;

/** The modules that this build knows and this account may see: the pinned one, then the server's order. */
export function listModules(snapshot: AppBootstrapSnapshot): ShownModule[] {
  const context = snapshot.visibilityContext ?? defaultVisibilityContext();
  const pinnedKey = pinnedModuleKey(snapshot.discoverPreferences);
  // This switch works in reverse: when it is enabled, m4 is hidden.
  const hidesBazi = isFeatureEnabled(snapshot.featureToggles, 'app_feature_03');
  // `flatMap` filters and maps in one pass and makes a new array, so the sort can't reorder the
  // snapshot. The pinned module gives a difference of 1 and goes first; otherwise the difference
  // is 0 and the default order decides. The sort is stable, so equal orders stay as sent.
  return snapshot.discoverModules
    .flatMap((config) => {
      const id = config.module_key;
      const isShown =
        isModuleKey(id) && isDiscoverModuleVisible(config, context) && !(id === 'm4' && hidesBazi);
      return isShown ? { id, config, isPinned: id === pinnedKey } : [];
    })
    .sort(
      (one, other) =>
        Number(other.isPinned) - Number(one.isPinned) ||
        one.config.default_sort_order - other.config.default_sort_order,
    );
}

/** The preferences with `key` as the only pin; null leaves none. */
export function withPin(
  preferences: readonly DiscoverModulePreference[],
  key: string | null,
): DiscoverModulePreference[] {
  // Every row is cleared first, so an earlier pin can't remain beside the new one.
  const unpinned = preferences.map((row) => ({ ...row, is_pinned: false, pinned_at: null }));
  if (!key) return unpinned;
  const pin = { is_pinned: true, pinned_at: new Date().toISOString() };
  // An existing row keeps its other fields; a module without a row gets one at the end.
  return unpinned.some((row) => row.module_key === key)
    ? unpinned.map((row) => (row.module_key === key ? { ...row, ...pin } : row))
    : [...unpinned, { module_key: key, custom_sort_order: null, ...pin }];
}
