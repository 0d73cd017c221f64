/*
 * Ties a tool's store to its page through a memoized factory: only a new `open` or user id gives
 * the factory a new identity, so callers need an `open` that is stable between renders.
 */
import { useCallback } from 'react';
import { useDisposable } from '@/lib/react/useDisposable';
import { useLatest } from '@/lib/react/useLatest';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import type { MusicCapabilitySnapshot } from '@/services/music/model/capabilities';
import { useAuth } from '@/state/auth';

export interface ToolDependencies {
  userId: string | null;
  capabilities(): MusicCapabilitySnapshot;
}

/** Creates a tool's store for the current user and this visit of its page. */
export function useToolVisit<Tool extends { dispose(): void }>(
  open: (dependencies: ToolDependencies) => Tool,
) {
  const userId = useAuth().user?.id ?? null;
  // Read through a ref, so that changed capabilities reach the open tool without a new factory.
  const capabilities = useLatest(useMusicCapabilities());
  return useDisposable(
    useCallback(
      () => open({ userId, capabilities: () => capabilities.current }),
      [open, userId, capabilities],
    ),
  );
}
