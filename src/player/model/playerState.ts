import type { PlayerQueue, Track } from './track';

export type PlayerViewMode = 'bar' | 'list' | 'dot';
export type RepeatMode = 'all' | 'one' | 'shuffle';

/** The whole state of the player except the clock. */
export interface PlayerState {
  /** Null until something was started, even while a queue is selected. */
  track: Track | null;
  playing: boolean;
  /** A start or buffering is in progress. */
  loading: boolean;
  /** The song waits for a connection, and then continues by itself. */
  isUnreachable: boolean;
  visible: boolean;
  viewMode: PlayerViewMode;
  repeatMode: RepeatMode;
  isLiked: boolean;
  liftOffset: number;
  liftOffsetX: number;
  queues: PlayerQueue[];
  loadingQueueIds: string[];
  /** Queues whose tracks couldn't be read. Selecting one again reads it again. */
  unreadQueueIds: string[];
  /** The queue that is playing. */
  activeQueueId: string | null;
  /** The queue that the list view shows. */
  viewQueueId: string | null;
  /** The position in the active queue; -1 for none. */
  queueIndex: number;
  /** Changing this counter opens the full-screen lyrics. */
  fullscreenLyricsRequest: number;
}

/** In seconds. */
export interface PlayerClock {
  currentTime: number;
  duration: number;
}

export interface PlayerCommands {
  /** Rejects when the playback can't start. */
  play: (track: Track) => Promise<void>;
  playPlaylist: (queue: PlayerQueue, startIndex?: number) => Promise<void>;
  playAt: (index: number) => void;
  next: () => void;
  prev: () => void;
  selectQueue: (queueId: string) => void;
  togglePause: () => void;
  /** Expects a fraction of the song's length, 0 to 1. */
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
  /** Without `liked`, toggles the state that is shown. */
  toggleTrackLike: (track: Track, liked?: boolean) => Promise<'liked' | 'unliked' | 'error'>;
  minimize: () => void;
  restore: () => void;
  updateQueueName: (queueId: string, name: string) => void;
  removeFromTrial: (trackId: string) => void;
  removeQueue: (queueId: string) => Promise<boolean>;
  /** Removes a playlist that no longer exists; unlike `removeQueue`, even while it plays. */
  dropPlaylist: (playlistId: string) => void;
  upsertQueue: (queue: PlayerQueue) => void;
  refreshPlaylistQueue: (playlistId: string) => Promise<void>;
  closePlayer: () => void;
  close: () => void;
}

export const INITIAL_PLAYER_STATE: PlayerState = {
  track: null,
  playing: false,
  loading: false,
  isUnreachable: false,
  visible: false,
  viewMode: 'bar',
  repeatMode: 'all',
  isLiked: false,
  liftOffset: 0,
  liftOffsetX: 0,
  queues: [],
  loadingQueueIds: [],
  unreadQueueIds: [],
  activeQueueId: null,
  viewQueueId: null,
  queueIndex: -1,
  fullscreenLyricsRequest: 0,
};

export const INITIAL_CLOCK: PlayerClock = { currentTime: 0, duration: 0 };
