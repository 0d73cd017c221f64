import { succeeds } from '@/lib/async/succeeds';
import { type NativePlayerState, VesaroMusicPlayer } from '@/platform/plugins/musicPlayer';
import { requireAccessToken } from '@/services/api/accessTokens';
import { mergeTracks } from '@/services/music/tracks/mergeTrack';
import { isSameTrack } from '../model/identity';
import { findQueue, indexOfTrack, playableQueue, wasRemoved } from '../model/queueRules';
import type { PlayerQueue, Track } from '../model/track';
import type { EngineHost, PlaybackEngine } from './engine';
import { createNativeMirror, listenToNativePlayer } from './nativeReports';
import { toNativeTrack } from './nativeTrack';

/** Passes whole queues to the Android shell's player, which advances, repeats and cuts tails by itself. */
export function createNativeEngine(host: EngineHost): PlaybackEngine {
  const { session, intent } = host;
  const mirror = createNativeMirror(host);
  let pendingStop: Promise<unknown> = Promise.resolve();
  /**
   * Until the latest start has succeeded or was given up, the native player still reports the previous song.
   */
  let isStarting = () => false;
  let commandsInFlight = 0;
  /** The queue that the native player was last given, and how many of its tracks were included. */
  let sent: { queue?: PlayerQueue; length: number } = { length: 0 };

  const activeQueue = () => findQueue(session.state().queues, session.state().activeQueueId);
  /**
   * A song that the native player still has loaded from an earlier visit must not override the preselection.
   */
  const isIdlePreselection = () => session.status().hotPreselected && !intent.isWanted();
  const ignoresReports = () => session.signal.aborted || isStarting() || isIdlePreselection();
  const showStopped = () => session.setState({ playing: false, loading: false });
  const restart = () => host.restart(session.clock().currentTime);

  function applyReport(state: NativePlayerState): void {
    if (!ignoresReports()) mirror.applyNativeState(state);
  }

  /**
   * While a command runs, a report may predate it: one from before a pause would look like a new start. The
   * command's own reply is newer.
   */
  function onState(state: NativePlayerState): void {
    if (commandsInFlight === 0) applyReport(state);
  }

  /** Sends a command and applies its reply. Resolves to whether it worked. */
  async function send(command: () => Promise<NativePlayerState>): Promise<boolean> {
    commandsInFlight += 1;
    const worked = await succeeds(command().then(applyReport));
    commandsInFlight -= 1;
    void replaceQueue();
    return worked;
  }

  async function sendOrElse(command: () => Promise<NativePlayerState>, fallback: () => void): Promise<void> {
    const isCurrent = intent.guard();
    if (!(await send(command)) && isCurrent()) fallback();
  }

  function seekTo(seconds: number): void {
    session.setClock({ currentTime: seconds });
    void send(() => VesaroMusicPlayer.seek({ positionMs: Math.round(seconds * 1000) }));
  }

  const queueOptions = (tracks: readonly Track[], accessToken: string) => ({
    tracks: tracks.map(toNativeTrack),
    repeatMode: session.state().repeatMode,
    accessToken,
  });

  /** The active queue with the track's latest data, or only the track if it isn't in the queue. */
  function queueAround(track: Track): Track[] {
    const tracks = activeQueue()?.tracks ?? [];
    if (indexOfTrack(tracks, track) < 0) return [track];
    return tracks.map((entry) => (isSameTrack(entry, track) ? mergeTracks(entry, track) : entry));
  }

  /** Rejects only when there is no access token. */
  async function playQueue(target: Track, isCurrent: () => boolean, position: number): Promise<void> {
    const queue = activeQueue();
    const { tracks, index } = playableQueue(queueAround(target), target);
    let settled = false;
    let recovery: Promise<void> | undefined;
    const settle = () => {
      settled = true;
      void replaceQueue();
    };
    isStarting = () => !settled && isCurrent();
    mirror.forgetPosition();
    try {
      const accessToken = await requireAccessToken();
      await pendingStop;
      if (!isCurrent()) return;
      const options = { ...queueOptions(tracks, accessToken), startIndex: index };
      const state = await VesaroMusicPlayer.playQueue(options).catch(() => null);
      if (!isCurrent()) return;
      if (state) {
        sent = { queue, length: tracks.length };
        mirror.applyNativeState(state);
        if (position > 0) seekTo(position);
        return;
      }
      showStopped();
      recovery = host.recover((fresh) => void succeeds(playQueue(fresh, isCurrent, position)));
    } catch (error) {
      if (isCurrent()) showStopped();
      throw error;
    } finally {
      // Reports stay ignored during the recovery: a late one would show the previous song again,
      // and end the recovery.
      if (recovery) void recovery.finally(settle);
      else settle();
    }
  }

  function isReplacementDue(): boolean {
    const isBusy = commandsInFlight > 0 || ignoresReports();
    return session.status().stage === 'ready' && !isBusy && activeQueue() !== sent.queue;
  }

  /** Updates the native queue after edits of the active one, without interrupting the song. */
  async function replaceQueue(): Promise<void> {
    if (!isReplacementDue()) return;
    const accessToken = await requireAccessToken().catch(() => null);
    const queue = activeQueue();
    const { queueIndex } = session.state();
    if (!accessToken || !queue?.tracks[queueIndex] || !isReplacementDue()) return;
    // The native player goes on to the song after the given one.
    const current = queue.tracks.at(wasRemoved(session.state()) ? queueIndex - 1 : queueIndex)!;
    const { tracks, index } = playableQueue(queue.tracks, current);
    const options = { ...queueOptions(tracks, accessToken), queueIndex: index, restart: false as const };
    sent = { queue, length: tracks.length };
    // After a refusal the app moves through the queue itself, until it changes again.
    if (!(await send(() => VesaroMusicPlayer.setQueue(options)))) sent.length = 0;
  }

  function onError(state: NativePlayerState): void {
    if (ignoresReports()) return;
    // Playback may have been resumed from the notification, without the app being told.
    if (session.state().playing && !intent.isWanted()) intent.want();
    mirror.applyNativeState(state);
    const position = session.clock().currentTime;
    void host.recover((fresh) => void succeeds(playQueue(fresh, intent.begin(), position)));
  }

  if (session.userId) {
    session.onEnd(listenToNativePlayer({ onState, onError }));
    session.watch(() => [session.status().stage, activeQueue()], replaceQueue);
  }

  return {
    canContinue: () => false,
    start: (track, isCurrent, position) => playQueue(track, isCurrent, position),
    isPlaying: () => session.state().playing,

    async pause() {
      const pause = () => VesaroMusicPlayer.pause();
      if (!(await send(pause)) && !intent.isWanted()) await send(pause);
    },

    resume: () => sendOrElse(() => VesaroMusicPlayer.resume(), restart),

    skip(direction) {
      // Tracks without a URL are missing in the native queue, so it would skip them.
      const isIncomplete = sent.length < (activeQueue()?.tracks.length ?? 0);
      if (isStarting() || isIncomplete || wasRemoved(session.state())) return host.step(direction);
      intent.want();
      const move = () => (direction > 0 ? VesaroMusicPlayer.next() : VesaroMusicPlayer.prev());
      void sendOrElse(move, () => host.step(direction));
    },

    seek: (fraction) => seekTo(fraction * session.clock().duration),

    setRepeatMode: (repeatMode) => send(() => VesaroMusicPlayer.setRepeatMode({ repeatMode })),

    onForeground() {
      if (session.state().isUnreachable) restart();
      else if (session.state().track) {
        // The music may have been paused from the notification.
        const continuePlaying = () => session.state().playing && restart();
        void sendOrElse(() => VesaroMusicPlayer.getState(), continuePlaying);
      } else if (intent.isWanted()) host.restart();
    },

    stop() {
      sent = { length: 0 };
      showStopped();
      pendingStop = succeeds(VesaroMusicPlayer.stop());
    },
  };
}
