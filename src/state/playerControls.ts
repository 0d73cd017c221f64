import { createContext, useContext } from 'react';
import type { PlayerQueue, Track } from '@/player/model/track';

export type PlayerViewMode = 'bar' | 'list' | 'dot';
export type RepeatMode = 'all' | 'one' | 'shuffle';

/** What the player shows and does, without the playback clock: its readers don't render with every tick. */
export interface MusicPlayerControls {
  track: Track | null;
  playing: boolean;
  /** A start or buffering is under way. */
  loading: boolean;
  visible: boolean;
  viewMode: PlayerViewMode;
  minimized: boolean;
  repeatMode: RepeatMode;
  isLiked: boolean;
  liftOffset: number;
  liftOffsetX: number;
  queues: PlayerQueue[];
  loadingQueueIds: string[];
  activeQueueId: string | null;
  viewQueueId: string | null;
  /** -1 when nothing is chosen. */
  queueIndex: number;
  /** The full-screen lyrics open whenever this counter changes. */
  fullscreenLyricsRequest: number;

  /** Rejects when playing can't start. */
  play: (track: Track) => Promise<void>;
  playPlaylist: (queue: PlayerQueue, startIndex?: number) => Promise<void>;
  playAt: (index: number) => void;
  next: () => void;
  prev: () => void;
  selectQueue: (queueId: string) => void;
  togglePause: () => void;
  /** Takes a share of the song's length, 0 to 1. */
  seek: (fraction: number) => void;
  setLiftOffset: (pixels: number) => void;
  setLiftOffsetX: (pixels: number) => void;
  setViewMode: (mode: PlayerViewMode) => void;
  requestFullscreenLyrics: () => void;
  cycleViewMode: () => void;
  cycleRepeatMode: () => void;
  setRepeatMode: (mode: RepeatMode) => void;
  toggleLike: () => Promise<'liked' | 'unliked' | 'error'>;
  likeTrack: (track: Track) => Promise<'liked' | 'already' | 'error'>;
  toggleTrackLike: (track: Track) => Promise<'liked' | 'unliked' | 'error'>;
  minimize: () => void;
  restore: () => void;
  updateQueueName: (queueId: string, name: string) => void;
  removeFromTrial: (trackId: string) => void;
  removeQueue: (queueId: string) => Promise<boolean>;
  upsertQueue: (queue: PlayerQueue) => void;
  refreshPlaylistQueue: (playlistId: string) => Promise<void>;
  closePlayer: () => void;
  close: () => void;
}

/** The same with the clock, in seconds. */
export interface MusicPlayer extends MusicPlayerControls {
  currentTime: number;
  duration: number;
}

const ignore = (): void => {};
const settle = async (): Promise<void> => {};
const refuse = async () => 'error' as const;

/** A player that holds nothing and does nothing. */
export const inertMusicPlayer: MusicPlayer = {
  track: null,
  playing: false,
  loading: false,
  visible: false,
  viewMode: 'bar',
  minimized: false,
  repeatMode: 'all',
  isLiked: false,
  liftOffset: 0,
  liftOffsetX: 0,
  queues: [],
  loadingQueueIds: [],
  activeQueueId: null,
  viewQueueId: null,
  queueIndex: -1,
  fullscreenLyricsRequest: 0,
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
  upsertQueue: ignore,
  refreshPlaylistQueue: settle,
  closePlayer: ignore,
  close: ignore,
  currentTime: 0,
  duration: 0,
};

export const MusicPlayerControlsContext = createContext<MusicPlayerControls>(inertMusicPlayer);
export const MusicPlayerContext = createContext<MusicPlayer>(inertMusicPlayer);

export const useMusicPlayerControls = (): MusicPlayerControls => useContext(MusicPlayerControlsContext);
export const useMusicPlayer = (): MusicPlayer => useContext(MusicPlayerContext);
