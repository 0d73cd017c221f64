import { createContext, useContext } from 'react';
import {
  INITIAL_CLOCK,
  INITIAL_PLAYER_STATE,
  type PlayerClock,
  type PlayerCommands,
  type PlayerState,
} from '@/player/model/playerState';

/** State and commands without the playback clock, so that readers don't render with every tick. */
export interface MusicPlayerControls extends PlayerState, PlayerCommands {
  minimized: boolean;
}

export type MusicPlayer = MusicPlayerControls & PlayerClock;

const ignore = (): void => {};
const settle = async (): Promise<void> => {};
const refuse = async () => 'error' as const;

export const inertPlayerCommands: PlayerCommands = {
  play: settle,
  playPlaylist: settle,
  playAt: ignore,
  next: ignore,
  prev: ignore,
  selectQueue: ignore,
  togglePause: ignore,
  seek: ignore,
  setLiftOffset: ignore,
  setLiftOffsetX: ignore,
  setViewMode: ignore,
  requestFullscreenLyrics: ignore,
  cycleViewMode: ignore,
  cycleRepeatMode: ignore,
  setRepeatMode: ignore,
  toggleLike: refuse,
  likeTrack: refuse,
  toggleTrackLike: refuse,
  minimize: ignore,
  restore: ignore,
  updateQueueName: ignore,
  removeFromTrial: ignore,
  removeQueue: async () => false,
  dropPlaylist: ignore,
  upsertQueue: ignore,
  refreshPlaylistQueue: settle,
  closePlayer: ignore,
  close: ignore,
};

/** A player without songs, whose commands do nothing. */
export const inertMusicPlayer: MusicPlayer = {
  ...INITIAL_PLAYER_STATE,
  minimized: false,
  ...inertPlayerCommands,
  ...INITIAL_CLOCK,
};

export const MusicPlayerControlsContext = createContext<MusicPlayerControls | null>(null);
export const MusicPlayerContext = createContext<MusicPlayer>(inertMusicPlayer);

/** The commands keep their identity for the life of the provider. */
export function useMusicPlayerControls(): MusicPlayerControls {
  const controls = useContext(MusicPlayerControlsContext);
  if (!controls) throw new Error('useMusicPlayerControls must be used within MusicPlayerProvider');
  return controls;
}

/** Renders its caller several times a second while music plays: only for what shows the clock. */
export const useMusicPlayer = (): MusicPlayer => useContext(MusicPlayerContext);
