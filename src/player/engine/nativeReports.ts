import type { PluginListenerHandle } from '@/platform/bridge';
import { type NativePlayerState, VesaroMusicPlayer } from '@/platform/plugins/musicPlayer';
import { findTrackIndex, isSameTrack } from '../model/identity';
import { findQueue } from '../model/queueRules';
import type { EngineHost } from './engine';
import { isNativeLoading } from './nativeTrack';

const POLL_INTERVAL_MS = 1000;
/** If the position falls back by more than this, the song has started again. */
const REPEAT_JUMP_S = 0.25;

interface ReportHandlers {
  onState(state: NativePlayerState): void;
  onError(state: NativePlayerState): void;
}

/** Follows the native player's events, and polls it for the clock. Returns a cleanup function. */
export function listenToNativePlayer({ onState, onError }: ReportHandlers): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let stopped = false;
  const handles: Promise<PluginListenerHandle>[] = [
    VesaroMusicPlayer.addListener('trackChanged', onState),
    VesaroMusicPlayer.addListener('stateChanged', onState),
    VesaroMusicPlayer.addListener('error', onError),
  ];

  async function poll(): Promise<void> {
    const state = await VesaroMusicPlayer.getState().catch(() => null);
    if (stopped) return;
    if (state) onState(state);
    timer = setTimeout(poll, POLL_INTERVAL_MS);
  }
  void poll();

  return () => {
    stopped = true;
    clearTimeout(timer);
    for (const handle of handles) handle.then((listener) => listener.remove()).catch(() => {});
  };
}

/** Copies the native player's state into the session, since it advances through the queue by itself. */
export function createNativeMirror(host: EngineHost) {
  const { session, intent, counter, resolver } = host;
  let last: { trackId: string; currentTime: number } | null = null;

  function followTrack(state: NativePlayerState): boolean {
    const { queues, activeQueueId, track: shown } = session.state();
    const tracks = findQueue(queues, activeQueueId)?.tracks ?? [];
    // A song that was removed from the queue keeps playing, and must not be taken for the
    // one now at its index.
    const isShown = isSameTrack(shown, { id: state.trackId });
    const queueIndex = findTrackIndex(tracks, state.trackId, isShown ? -1 : state.queueIndex);
    const entry = tracks[queueIndex];
    if (!entry) return isShown;
    if (isSameTrack(shown, entry)) {
      session.setState({ queueIndex });
      return true;
    }
    session.setState({ queueIndex, track: resolver.withCachedAudio(entry) });
    session.setClock({ duration: (entry.durationMs ?? 0) / 1000 });
    if (state.playing || state.loading) intent.want();
    host.loadDetails(entry);
    return true;
  }

  return {
    applyNativeState(state: NativePlayerState): void {
      const currentTime = Number.isFinite(state.currentTime) ? Math.max(0, state.currentTime) : 0;
      session.setState({ playing: state.playing, loading: isNativeLoading(state) });
      // After the system has terminated the native player, it reports no song. Then the shown one
      // keeps its position.
      if (!followTrack(state)) return;
      session.setClock({ currentTime, ...(state.duration > 0 && { duration: state.duration }) });
      if (state.playing) host.playedTo(currentTime);

      const goesOn = last?.trackId === state.trackId && currentTime >= last.currentTime - REPEAT_JUMP_S;
      if (!goesOn) counter.beginPlayThrough();
      last = { trackId: state.trackId, currentTime };
      counter.countPlayIfDue(currentTime, state.duration);
    },

    forgetPosition(): void {
      last = null;
    },
  };
}
