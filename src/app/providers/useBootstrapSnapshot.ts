import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { singleFlight } from '@/lib/async/singleFlight';
import { onWake } from '@/lib/dom/wakeEvents';
import { useLatest } from '@/lib/react/useLatest';
import {
  type AppBootstrapSnapshot,
  bootstrapScopeKey,
  loadBootstrapSnapshot,
  provisionalSnapshot,
  readBootstrapSnapshot,
  readLastBootstrapSnapshot,
  saveBootstrapSnapshot,
} from '@/services/config/appBootstrap';
import type { DiscoverModulePreference } from '@/services/config/discoverModules/preferences';
import { resolveVisibilityContext } from '@/services/config/visibilityContext';
import type { AppBootstrapState } from '@/state/bootstrap';

/** How long the navigation and the home page wait before they use the data that is known so far. */
const PATIENCE_MS = 4000;

export interface BootstrapAccount {
  /** Empty while nobody is signed in. */
  accountKey: string;
  profileId: string;
}

const belongsTo = (snapshot: AppBootstrapSnapshot | null, accountKey: string): boolean =>
  accountKey !== '' && snapshot?.scopeKey.startsWith(`${accountKey}:`) === true;

/**
 * The snapshot for a user's former region, or for the stand-in of their profile, is used until the next one has
 * arrived.
 */
const isOfSameUser = (snapshot: AppBootstrapSnapshot | null, accountKey: string): boolean =>
  belongsTo(snapshot, accountKey.split(':')[0]!);

type SnapshotState = Pick<
  AppBootstrapState,
  'snapshot' | 'loading' | 'ensureBootstrap' | 'replaceDiscoverPreferences'
>;

/**
 * The account's snapshot and its loads, one at a time for each scope. After each wait, the result is dropped
 * if the account has changed meanwhile.
 */
export function useBootstrapSnapshot(account: BootstrapAccount): SnapshotState {
  const { accountKey, profileId } = account;
  const latest = useLatest(account);
  const [held, setHeld] = useState<AppBootstrapSnapshot | null>(null);
  const [loadingAccount, setLoadingAccount] = useState('');
  const newest = useRef<AppBootstrapSnapshot | null>(null);

  const actions = useMemo(() => {
    /** The scopes for which the server has answered since the app was loaded. */
    const answered = new Set<string>();
    const running = new Map<string, Promise<AppBootstrapSnapshot | null>>();
    /** The user's choices during a load, whose answer may contain the older ones. */
    let chosenPreferences: DiscoverModulePreference[] | null = null;

    function show(snapshot: AppBootstrapSnapshot | null): void {
      newest.current = snapshot;
      setHeld(snapshot);
    }

    return {
      accountChanged(accountKey: string) {
        if (!accountKey) answered.clear();
        if (!isOfSameUser(newest.current, accountKey)) show(null);
      },

      async load(
        { accountKey, profileId }: BootstrapAccount,
        { force = false } = {},
      ): Promise<AppBootstrapSnapshot | null> {
        const isCurrent = () => accountKey !== '' && latest.current.accountKey === accountKey;
        if (!isCurrent()) return null;
        const context = await resolveVisibilityContext();
        if (!isCurrent()) return null;

        const scopeKey = bootstrapScopeKey(accountKey, context);
        if (newest.current?.scopeKey !== scopeKey) {
          const kept = readBootstrapSnapshot(scopeKey);
          if (kept) show(kept);
        }
        const base = newest.current?.scopeKey === scopeKey ? newest.current : null;
        if (base && !force && answered.has(scopeKey)) return base;
        return singleFlight(running, scopeKey, async () => {
          chosenPreferences = null;
          setLoadingAccount(accountKey);
          const known = base ?? readLastBootstrapSnapshot(scopeKey) ?? newest.current;
          const patience = setTimeout(() => {
            if (isCurrent() && !newest.current) show(known ?? provisionalSnapshot(accountKey, context));
          }, PATIENCE_MS);
          try {
            const loaded = await loadBootstrapSnapshot(accountKey, profileId, context, known);
            if (!isCurrent()) return null;
            const discoverPreferences = chosenPreferences ?? loaded.snapshot.discoverPreferences;
            const snapshot = { ...loaded.snapshot, discoverPreferences };
            show(snapshot);
            if (loaded.fromServer) {
              answered.add(scopeKey);
              saveBootstrapSnapshot(snapshot);
            }
            return snapshot;
          } catch (error) {
            console.error('[AppBootstrap] Failed to load discover bootstrap:', error);
            return base;
          } finally {
            clearTimeout(patience);
            setLoadingAccount((loading) => (loading === accountKey ? '' : loading));
          }
        });
      },

      replaceDiscoverPreferences(preferences: DiscoverModulePreference[]) {
        chosenPreferences = preferences;
        if (!newest.current) return;
        const changed = { ...newest.current, discoverPreferences: preferences };
        show(changed);
        saveBootstrapSnapshot(changed);
      },
    };
  }, [latest]);

  useEffect(() => {
    actions.accountChanged(accountKey);
    if (newest.current && !belongsTo(newest.current, accountKey)) void actions.load(latest.current);
  }, [accountKey, actions, latest]);

  // Requests only what the server hasn't answered yet.
  useEffect(() => onWake(['online', 'visible'], () => void actions.load(latest.current)), [actions, latest]);

  // A new function for each account, so that effects which called it before the sign-in run again.
  const ensureBootstrap = useCallback<AppBootstrapState['ensureBootstrap']>(
    (options) => actions.load({ accountKey, profileId }, options),
    [actions, accountKey, profileId],
  );

  return {
    snapshot: isOfSameUser(held, accountKey) ? held : null,
    loading: accountKey !== '' && loadingAccount === accountKey,
    ensureBootstrap,
    replaceDiscoverPreferences: actions.replaceDiscoverPreferences,
  };
}
