import { createContext, useContext } from 'react';
import type { PlayerQueue, Track } from '../model/track';
import type { Collect } from './Controls/useCollect';
import type { Placement } from './placement/usePlacement';
import type { ShownCover } from './useShownCover';

/** The two views that have a queue list, lyrics and full controls. */
export type Surface = 'panel' | 'full';

/** The state that the views share, in addition to the provider's. */
export interface PlayerView {
  /** The shown song, which may not be loaded yet. */
  track: Track | null;
  cover: ShownCover;
  collect: Collect;
  /** In the order of their tabs; the audition queue is always among them. */
  queues: PlayerQueue[];
  viewedQueue: PlayerQueue;
  placement: Placement;
  /** Shrinks the player to its dot, so that it doesn't cover the page, and opens the path. */
  leaveFor(path: string): void;
}

export const PlayerViewContext = createContext<PlayerView | null>(null);

export function usePlayerView(): PlayerView {
  const view = useContext(PlayerViewContext);
  if (!view) throw new Error('usePlayerView must be used within PlayerViews');
  return view;
}
