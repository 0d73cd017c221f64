/*
 * Re-renders a component whenever the player's fullscreen flag, kept outside React, changes.
 */
import { useSyncExternalStore } from 'react';
import { isPlayerFullscreenOpen, onPlayerFullscreenChange } from '@/state/playerFullscreen';

export const usePlayerFullscreen = (): boolean =>
  useSyncExternalStore(onPlayerFullscreenChange, isPlayerFullscreenOpen);
