import { skipTailCutoff } from '@/services/media/model/aiProvenance';
import { tracksDiffer } from '@/services/music/tracks/mergeTrack';
import { needsPlaybackResolve } from '../model/playbackNeeds';
import type { Track } from '../model/track';
import type { EngineHost, PlaybackEngine } from './engine';

/** After seeking back at least this far from the end, reaching the end counts again. */
const REARM_MARGIN_S = 0.5;
/** Background tabs may stall just before the end without firing "ended". */
const STALLED_END_MARGIN_S = 0.25;

/** Plays everything through one audio element: iOS only lets an element play after a tap has unlocked it. */
export function createWebEngine(host: EngineHost, audio: HTMLAudioElement = new Audio()): PlaybackEngine {
  const { session, intent, counter, resolver } = host;
  audio.preload = 'auto';
  /** The tail cut, "ended" and the return to the foreground may all detect the same end. */
  let finished = false;
  /** Browsers may refuse to play in the background. They allow it when the user returns. */
  let refused = false;

  const hasSource = () => Boolean(audio.getAttribute('src'));
  const isUsable = () => hasSource() && !audio.error;
  const showStopped = () => session.setState({ playing: false, loading: false });
  const restart = () => host.restart(finished ? 0 : session.clock().currentTime);

  function play(onRefused = showStopped): void {
    const isCurrent = intent.guard();
    refused = false;
    audio.play().catch((error: DOMException) => {
      // A broken source also rejects, but the "error" listener handles that case.
      if (!isCurrent() || audio.error) return;
      refused = error.name === 'NotAllowedError';
      onRefused();
    });
  }

  function load(url: string, position = 0): void {
    audio.src = url;
    if (position > 0) audio.currentTime = position;
    session.setState({ loading: true });
    play();
  }

  function release(): void {
    audio.pause();
    audio.removeAttribute('src');
    audio.load();
  }

  /** The start doesn't wait for this: the old URL usually still works. */
  async function renewUrl(track: Track, isCurrent: () => boolean, position: number): Promise<void> {
    const fresh = await resolver.resolveTrackForPlayback(track).catch(() => 'unreachable' as const);
    if (!isCurrent()) return;
    if (fresh === 'unreachable') {
      if (!hasSource()) host.showUnreachable();
      return;
    }
    if (!fresh?.audioUrl) {
      if (!hasSource()) host.giveUp();
      return;
    }
    if (fresh.audioUrl === track.audioUrl || !tracksDiffer(track, fresh)) return;
    host.showResolved(fresh);
    const neverStarted = audio.paused && audio.currentTime === position;
    if (!isUsable() || neverStarted) load(fresh.audioUrl, position);
  }

  function finishTrack(): void {
    if (finished) return;
    finished = true;
    session.setState({ playing: false });
    if (session.state().repeatMode !== 'one') {
      intent.cancel();
      host.step(1);
      return;
    }
    intent.want();
    counter.beginPlayThrough();
    audio.currentTime = 0;
    finished = false;
    play();
  }

  function onTimeUpdate(): void {
    // On a slow line a seek takes long, and the clock shows its target already.
    if (!isUsable() || audio.seeking) return;
    const { currentTime, duration } = audio;
    session.setClock({ currentTime });
    host.playedTo(currentTime);
    counter.countPlayIfDue(currentTime, duration);

    const cutoff = skipTailCutoff(duration, session.state().track?.aiSkipTailSeconds);
    if (currentTime < (cutoff ?? duration) - REARM_MARGIN_S) finished = false;
    else if (cutoff !== undefined && currentTime >= cutoff && !finished) {
      audio.pause();
      finishTrack();
    }
  }

  const listeners: Record<string, () => void> = {
    loadedmetadata() {
      const isKnown = session.clock().duration > 0;
      if (!isKnown && Number.isFinite(audio.duration)) session.setClock({ duration: audio.duration });
      session.setState({ loading: false });
    },
    timeupdate: onTimeUpdate,
    play: () => session.setState({ playing: true }),
    playing: () => session.setState({ playing: true, loading: false }),
    pause: showStopped,
    waiting: () => session.setState({ loading: true }),
    canplay: () => session.setState({ loading: false }),
    ended() {
      if (!audio.ended) return;
      session.setClock({ currentTime: 0 });
      finishTrack();
    },
    error() {
      showStopped();
      const position = session.clock().currentTime;
      void host.recover((fresh) => !isUsable() && load(fresh.audioUrl, position));
    },
  };
  for (const [event, listener] of Object.entries(listeners)) {
    audio.addEventListener(event, listener, { signal: session.signal });
  }

  return {
    // A URL that has expired meanwhile fails like any other, and is renewed without losing the position.
    canContinue: (track) => session.state().track?.id === track.id && isUsable() && !finished,

    async start(track, isCurrent, position) {
      finished = false;
      if (track.audioUrl) load(track.audioUrl, position);
      else {
        // Setting an empty source would load the page itself.
        release();
        session.setState({ playing: false });
      }
      if (needsPlaybackResolve(track)) void renewUrl(track, isCurrent, position);
    },

    isPlaying: () => isUsable() && !audio.paused,
    pause: () => audio.pause(),
    resume: () => (isUsable() && !finished ? play(restart) : restart()),
    skip: host.step,

    seek(fraction) {
      if (!Number.isFinite(audio.duration)) return;
      audio.currentTime = fraction * audio.duration;
      session.setClock({ currentTime: audio.currentTime });
    },

    // Nothing to do: the mode is read when a track ends.
    setRepeatMode() {},

    onForeground() {
      if (!intent.isWanted()) return;
      if (!isUsable()) restart();
      else if (audio.ended || audio.duration - audio.currentTime <= STALLED_END_MARGIN_S) finishTrack();
      // A song that a call or unplugged headphones have paused stays paused.
      else if ((session.state().playing || refused) && audio.paused) play();
    },

    stop: release,
  };
}
