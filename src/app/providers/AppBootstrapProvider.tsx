/*
 * Derives one key for the signed-in account and passes it to the snapshot hook and to the warm-up,
 * then publishes their results in one context value. Readiness of the discover page is stored as
 * the key of the account that was marked, so a change of account turns it off without a reset.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { bootstrapAccountKey } from '@/services/config/appBootstrap';
import { useAuth } from '@/state/auth';
import { AppBootstrapContext, type AppBootstrapState } from '@/state/bootstrap';
import { type BootstrapAccount, useBootstrapSnapshot } from './useBootstrapSnapshot';
import { useStartWarmUp } from './useStartWarmUp';

function useBootstrapAccount(): BootstrapAccount {
  const { user, profile, authReady } = useAuth();
  // An unfinished sign-in gives the same empty key as no sign-in, and the hooks load nothing for
  // it.
  return authReady && user && profile
    ? {
        accountKey: bootstrapAccountKey(user.id, profile.id, profile.region_code),
        profileId: profile.id,
      }
    : { accountKey: '', profileId: '' };
}

/** Provides the account's toggles and modules to the navigation, the discover page and the player. */
export function AppBootstrapProvider({ children }: { children: ReactNode }) {
  const account = useBootstrapAccount();
  const { accountKey } = account;
  const { snapshot, loading, ensureBootstrap, replaceDiscoverPreferences } = useBootstrapSnapshot(account);
  const [readyAccount, setReadyAccount] = useState('');
  useStartWarmUp(accountKey !== '', ensureBootstrap);

  const state = useMemo<AppBootstrapState>(
    () => ({
      snapshot,
      loading,
      discoverReady: accountKey !== '' && readyAccount === accountKey,
      ensureBootstrap,
      // Bound to the key of its render, so a late call can't mark a later account as ready.
      markDiscoverReady: () => setReadyAccount(accountKey),
      replaceDiscoverPreferences,
    }),
    [snapshot, loading, accountKey, readyAccount, ensureBootstrap, replaceDiscoverPreferences],
  );
  return <AppBootstrapContext value={state}>{children}</AppBootstrapContext>;
}
