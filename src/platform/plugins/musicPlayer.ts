import { type PluginListenerHandle, registerPlugin } from '../bridge';

/** A song in the native player's format. */
export interface NativeTrack {
  id: string;
  vaultItemId?: string;
  libraryId?: string;
  title: string;
  audioUrl: string;
  durationMs?: number;
  aiFileMarked: boolean;
  aiSkipTailSeconds: number;
  artist?: string;
  artworkUrl?: string;
  artworkFallbackUrl?: string;
}

export interface NativePlayerState {
  playing: boolean;
  loading: boolean;
  /** Seconds, like `duration`. */
  currentTime: number;
  duration: number;
  queueIndex: number;
  trackId: string;
}

type NativeRepeatMode = 'all' | 'one' | 'shuffle';

interface NativeQueue {
  tracks: NativeTrack[];
  repeatMode: NativeRepeatMode;
  /** The player fetches protected audio with it. */
  accessToken: string;
}

export interface MusicPlayerPlugin {
  playQueue(queue: NativeQueue & { startIndex: number }): Promise<NativePlayerState>;
  /** Replaces the queue without interrupting the current song. */
  setQueue(queue: NativeQueue & { queueIndex: number; restart: false }): Promise<NativePlayerState>;
  next(): Promise<NativePlayerState>;
  prev(): Promise<NativePlayerState>;
  pause(): Promise<NativePlayerState>;
  resume(): Promise<NativePlayerState>;
  seek(target: { positionMs: number }): Promise<NativePlayerState>;
  setRepeatMode(mode: { repeatMode: NativeRepeatMode }): Promise<NativePlayerState>;
  stop(): Promise<void>;
  getState(): Promise<NativePlayerState>;
  addListener(
    event: 'trackChanged' | 'stateChanged' | 'error',
    handler: (state: NativePlayerState) => void,
  ): Promise<PluginListenerHandle>;
  getAudioEffectPreset(): Promise<{ preset: string }>;
  setAudioEffectPreset(effect: { preset: string; intensity: number }): Promise<{ preset: string }>;
  clearAudioCache(): Promise<void>;
}

/** The Android shell's own player; check `isNativeAndroid` before every use. */
export const VesaroMusicPlayer = registerPlugin<MusicPlayerPlugin>('VesaroMusicPlayer');
