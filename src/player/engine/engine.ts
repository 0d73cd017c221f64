import type { TrackResolver } from '@/services/music/tracks/trackResolver';
import type { PlayerSession } from '../core/session';
import type { RepeatMode } from '../model/playerState';
import type { Direction } from '../model/queueRules';
import type { Track } from '../model/track';
import type { PlayCounter } from './playCounter';
import type { PlayIntent } from './playIntent';

/**
 * Plays the audio, through an audio element or the Android shell's player, and writes its
 * state to the session.
 */
export interface PlaybackEngine {
  /** Whether a start of this track may continue from the current position instead of loading it again. */
  canContinue(track: Track): boolean;
  /**
   * Plays the track from `position` in seconds. `isCurrent` returns false once there was
   * another start or a stop.
   */
  start(track: Track, isCurrent: () => boolean, position: number): Promise<void>;
  isPlaying(): boolean;
  pause(): void;
  /** Continues the loaded track, or has the host start one when there is none. */
  resume(): void;
  skip(direction: Direction): void;
  /** `fraction` is between 0 and 1. */
  seek(fraction: number): void;
  setRepeatMode(mode: RepeatMode): void;
  /** Updates the state after the app was in the background or offline. */
  onForeground(): void;
  /** Ends playback and releases the audio. */
  stop(): void;
}

/** The functions of the player that an engine uses. */
export interface EngineHost {
  session: PlayerSession;
  intent: PlayIntent;
  counter: PlayCounter;
  resolver: TrackResolver;
  /** Restarts the current track from `position` in seconds. Without a track, starts one from the queues. */
  restart(position?: number): void;
  /** Starts the neighbouring track of the active queue. */
  step(direction: Direction): void;
  /** Tells that the song has played up to `position` in seconds. */
  playedTo(position: number): void;
  /** Completes what is shown of a song that the engine has started by itself. */
  loadDetails(track: Track): void;
  /** Merges a resolved copy into the current track, if it is still the same song. */
  showResolved(track: Track): void;
  /** Shows that the song waits for a connection. */
  showUnreachable(): void;
  /** Says that the song can't be played, and starts the next one that can. */
  giveUp(): void;
  /**
   * After a playback failure: fetches a fresh URL and calls `retry` with the renewed track. Gives the song up
   * when all recovery attempts are used up or there is no URL.
   */
  recover(retry: (track: Track) => void): Promise<void>;
}

export type EngineFactory = (host: EngineHost) => PlaybackEngine;
