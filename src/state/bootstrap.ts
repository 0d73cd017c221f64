import { createContext, useContext } from 'react';
import type { AppBootstrapSnapshot } from '@/services/config/appBootstrap';
import type { DiscoverModulePreference } from '@/services/config/discoverModules/preferences';

export interface AppBootstrapState {
  /** What the operators configured for this account, or null until it is known. */
  snapshot: AppBootstrapSnapshot | null;
  loading: boolean;
  /** True once the discover page has shown its first content for this account. */
  discoverReady: boolean;
  ensureBootstrap(options?: { force?: boolean }): Promise<AppBootstrapSnapshot | null>;
  markDiscoverReady(): void;
  replaceDiscoverPreferences(preferences: DiscoverModulePreference[]): void;
}

export const AppBootstrapContext = createContext<AppBootstrapState | null>(null);

export function useAppBootstrap(): AppBootstrapState {
  const state = useContext(AppBootstrapContext);
  if (!state) throw new Error('useAppBootstrap must be used inside AppBootstrapProvider');
  return state;
}
