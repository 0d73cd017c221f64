import { useCallback, useEffect, useRef, useState } from 'react';
import { useLatest } from './useLatest';
import { useRetryOnWake } from './useRetryOnWake';

interface LoadState<Data> {
  /** Kept while a reload runs and after it has failed, but never from another scope. */
  data: Data | undefined;
  /** Why the last load failed, else null. */
  error: unknown;
  /** True only during the first load. During a reload the content stays on the screen, with whatever is typed in it. */
  loading: boolean;
}

export interface LatestLoad<Data> extends LoadState<Data> {
  /** Replaces a running load. Never rejects. `silent` keeps `loading` and `error` until it is done. */
  reload(options?: { silent?: boolean }): Promise<void>;
  /** Edits the data, unless the scope has changed since this function was returned. */
  setData(update: (data: Data | undefined) => Data | undefined): void;
}

interface ScopedState<Data> extends LoadState<Data> {
  scope: string | null;
  hasLoaded: boolean;
}

const initialState = (scope: string | null) => ({
  scope,
  hasLoaded: false,
  data: undefined,
  error: null,
  loading: scope !== null,
});

/**
 * Loads at mount and whenever `scope` changes; `null` loads nothing. The scope must contain everything that
 * the data depend on (user, project, filter). Only the newest load counts: older ones are aborted and their
 * answers dropped. A failed load is repeated when the device is online again or the user returns.
 */
export function useLatestLoad<Data>(
  scope: string | null,
  load: (signal: AbortSignal) => Promise<Data>,
): LatestLoad<Data> {
  const [state, setState] = useState<ScopedState<Data>>(initialState(scope));
  const latestLoad = useLatest(load);
  const active = useRef<{ scope: string; request?: AbortController } | null>(null);

  const reload = useCallback(
    async ({ silent = false } = {}) => {
      const owner = active.current;
      if (!owner) return;
      owner.request?.abort();
      owner.request = new AbortController();
      const { signal } = owner.request;
      const update = (patch: Partial<ScopedState<Data>>) => {
        if (signal.aborted) return;
        setState((old) => (old.scope === owner.scope ? { ...old, ...patch } : old));
      };
      if (!silent) setState((old) => ({ ...old, error: null, loading: !old.hasLoaded }));
      try {
        update({ data: await latestLoad.current(signal), hasLoaded: true, error: null, loading: false });
      } catch (error) {
        update({ error, loading: false });
      }
    },
    [latestLoad],
  );

  useEffect(() => {
    if (scope === null) return;
    active.current = { scope };
    void reload({ silent: true });
    return () => {
      active.current?.request?.abort();
      active.current = null;
    };
  }, [scope, reload]);

  const setData = useCallback<LatestLoad<Data>['setData']>(
    (update) => setState((old) => (old.scope === scope ? { ...old, data: update(old.data) } : old)),
    [scope],
  );

  useRetryOnWake(Boolean(state.error), () => reload({ silent: true }));

  if (state.scope !== scope) setState(initialState(scope));
  const { data, error, loading } = state.scope === scope ? state : initialState(scope);
  return { data, error, loading, reload, setData };
}
