/*
 * Connects the player's host to React: the account and the held-back flag go in through effects,
 * and the host's two stores come out through two contexts. The clock has a context of its own, so
 * components that only need controls don't render at each tick.
 */
import { type ReactNode, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import type { StoreApi } from 'zustand/vanilla';
import { useAuth } from '@/state/auth';
import { MusicPlayerContext, MusicPlayerControlsContext } from '@/state/playerControls';
import { createPlayerHost } from './playerHost';
import { useHeldBack } from './useHeldBack';

/** Copies a store into React state. Unlike `useSyncExternalStore`, this lets bulk updates be transitions. */
function useMirror<State>(store: StoreApi<State>): State {
  const [state, setState] = useState(store.getState);
  useLayoutEffect(() => store.subscribe((next) => setState(next)), [store]);
  return state;
}

export function MusicPlayerProvider({ children }: { children: ReactNode }) {
  const [host] = useState(createPlayerHost);
  const userId = useAuth().user?.id ?? null;
  const heldBack = useHeldBack();
  const state = useMirror(host.state);
  const clock = useMirror(host.clock);

  // Effects run in the order they are declared, so on mount the host knows this flag before it
  // opens for an account.
  useEffect(() => host.setHeldBack(heldBack), [host, heldBack]);
  useEffect(() => host.openFor(userId), [host, userId]);

  // Must not depend on `clock`: a tick then changes `withClock` but leaves this object the same.
  const controls = useMemo(
    () => ({ ...state, minimized: state.viewMode === 'dot', ...host.commands }),
    [host, state],
  );
  const withClock = useMemo(() => ({ ...controls, ...clock }), [controls, clock]);

  return (
    <MusicPlayerControlsContext value={controls}>
      <MusicPlayerContext value={withClock}>{children}</MusicPlayerContext>
    </MusicPlayerControlsContext>
  );
}
