/*
 * Starts, steps through and recovers songs for whichever engine the factory creates. Commands come
 * in through the returned object and lead to `startTrack`, which updates the stores and hands the
 * song to the engine. The engine reports back through the callbacks it was given: progress,
 * failures and requests for another song. `intent` tells whether music is still wanted and which
 * start is current, so late replies can be dropped. A song that can't be played leads to the next
 * one, until one plays or the queue has been tried.
 */
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { succeeds } from '@/lib/async/succeeds';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { mergeTracks, tracksDiffer } from '@/services/music/tracks/mergeTrack';
import { normalizeTrack } from '@/services/music/tracks/normalizeTrack';
import { createTrackResolver } from '@/services/music/tracks/trackResolver';
import { i18next } from '@/texts/setup';
import type { EngineFactory } from '../engine/engine';
import { createPlayCounter } from '../engine/playCounter';
import { createPlayIntent } from '../engine/playIntent';
import { isSameTrack } from '../model/identity';
import {
  type Direction,
  pickResumeTarget,
  type QueuePosition,
  stepIndex,
  wasRemoved,
} from '../model/queueRules';
import type { Track } from '../model/track';
import type { QueueList } from '../queues/queueList';
import type { PlayerSession } from './session';
import { createDetailsLoader } from './trackDetails';

export type Playback = ReturnType<typeof createPlayback>;

/** The parts of starting, stopping and recovering that both engines share. */
export function createPlayback(session: PlayerSession, list: QueueList, createEngine: EngineFactory) {
  const intent = createPlayIntent();
  const counter = createPlayCounter(session);
  const resolver = createTrackResolver();
  const loadDetails = createDetailsLoader(session, list);
  // The callbacks are hoisted functions, but `unplayable` and `direction` are declared below. An
  // engine that called `giveUp` or `playedTo` while being created could hit them before they exist
  // and throw.
  const engine = createEngine({
    session,
    intent,
    counter,
    resolver,
    restart,
    step,
    playedTo,
    loadDetails,
    showResolved,
    showUnreachable,
    giveUp,
    recover,
  });
  /** Until a song really plays: how many couldn't be played, and in which direction the next one is looked for. */
  let unplayable = 0;
  let direction: Direction = 1;

  /** Starts a track of the active queue. Rejects when the engine can't attempt to play it. */
  async function startTrack(source: Track, { mayContinue = true, position = 0 } = {}): Promise<void> {
    const track = normalizeTrack(source);
    const { stage } = session.status();
    // The stage only moves forward here: 'deferred' becomes 'critical', while 'catalog' or 'ready'
    // stays as it is.
    session.setStatus({
      hotPreselected: false,
      closed: false,
      stage: stage === 'deferred' ? 'critical' : stage,
    });
    intent.want();

    // The loaded song goes on from where it is, so `position` has no effect on this path, and the
    // clock and play count aren't reset.
    if (mayContinue && engine.canContinue(track)) {
      showResolved(track);
      engine.resume();
      return;
    }

    const { viewMode } = session.state();
    session.setState({
      track,
      visible: true,
      loading: true,
      isUnreachable: false,
      viewMode: viewMode === 'dot' ? 'bar' : viewMode,
    });
    // The track has milliseconds and the clock has seconds: 215000 becomes 215. An unknown length
    // shows as 0.
    session.setClock({ currentTime: position, duration: (track.durationMs ?? 0) / 1000 });
    counter.beginPlayThrough();
    const isCurrent = intent.begin();
    await engine.start(track, isCurrent, position);
    if (!session.signal.aborted) void loadDetails(track);
  }

  function startAt(position: QueuePosition): Promise<void> {
    // Selecting comes first because `step` and `giveUp` look for the next song in the active
    // queue. The index must point at an existing track.
    list.select(position);
    return startTrack(position.queue.tracks[position.index]!);
  }

  function resumeFromQueues(target = pickResumeTarget(session.state())): void {
    if (target) void succeeds(startAt(target));
    else intent.cancel();
  }

  // Loads the current song anew even if the engine could continue it. Without a position it starts
  // at 0.
  function restart(position?: number): void {
    const { track } = session.state();
    if (track) void succeeds(startTrack(track, { mayContinue: false, position }));
    else resumeFromQueues();
  }

  function skip(towards: Direction): void {
    // Remembered for `giveUp`: if the previous song can't be played, the search goes on backwards
    // instead of returning to the song just left.
    direction = towards;
    engine.skip(towards);
  }

  function step(towards: Direction): void {
    const queue = list.active();
    if (!queue?.tracks.length) return;
    const state = session.state();
    const { queueIndex, repeatMode, track } = state;
    const index = stepIndex(queueIndex, queue.tracks.length, towards, repeatMode, wasRemoved(state));
    // In a queue of one, the next song is the loaded one, which would otherwise continue from its position.
    if (isSameTrack(track, queue.tracks[index]!)) engine.seek(0);
    list.raiseRevision();
    void succeeds(startAt({ queue, index }));
  }

  function showResolved(resolved: Track): void {
    const { track } = session.state();
    // A reply may arrive after the user has moved on, and must not put its fields on another song.
    if (!track || !isSameTrack(track, resolved)) return;
    const merged = mergeTracks(track, resolved);
    if (tracksDiffer(track, merged)) session.setState({ track: merged });
  }

  function endSearch(): void {
    unplayable = 0;
    direction = 1;
  }

  function playedTo(position: number): void {
    if (intent.playedTo(position)) endSearch();
  }

  function stopWanting(): void {
    intent.cancel();
    endSearch();
    session.setState({ playing: false, loading: false, isUnreachable: false });
  }

  // Keeps `loading` on, so `sounds` still holds and the song counts as active while it waits for
  // the network.
  function showUnreachable(): void {
    session.setState({ playing: false, loading: true, isUnreachable: true });
  }

  function giveUp(): void {
    // Being offline says nothing about the song, so it isn't counted or skipped.
    if (!navigator.onLine) {
      showUnreachable();
      return;
    }
    const title = session.state().track?.title;
    // The songs that are skipped after it would cover the name of the one that the user has chosen.
    if (unplayable === 0) showPassingTip(i18next.t('player.unplayable', { ns: 'common', title }));
    unplayable += 1;
    // In a queue of three, the first two failures step on and the third makes 3 < 3 false, which
    // stops the search. Without this limit a queue of unplayable songs would be tried in circles.
    if (unplayable < (list.active()?.tracks.length ?? 0)) step(direction);
    else stopWanting();
  }

  // Resolves the song again after a playback failure, then passes the new version to the engine's
  // `retry`. A rejected request leaves the song waiting; an answer without an audio URL gives it
  // up.
  async function recover(retry: (track: Track) => void): Promise<void> {
    const { track } = session.state();
    if (!track || !intent.isWanted()) return;
    const claim = intent.claimRecovery(session.clock().currentTime);
    if (claim === 'running') return;
    if (claim === 'exhausted') return giveUp();

    const isCurrent = intent.guard();
    const fresh = await resolver.resolveTrackForPlayback(track, true).catch(() => 'unreachable' as const);
    // The request takes time, in which the user may have paused or started something else.
    if (!isCurrent()) return;
    intent.endRecovery();
    if (!isSameTrack(session.state().track, track)) return;
    if (fresh === 'unreachable') return showUnreachable();
    if (!fresh?.audioUrl) return giveUp();
    showResolved(fresh);
    retry(fresh);
  }

  function pause(): void {
    stopWanting();
    engine.pause();
  }

  // Loading and waiting count as sounding, so the watch below sees one unbroken `true` from the
  // start of a song through its buffering, and doesn't take the focus again in between.
  function sounds(): boolean {
    const { playing, loading, isUnreachable } = session.state();
    return playing || loading || isUnreachable;
  }
  // The native player may also be started from its notification.
  session.watch(
    () => [sounds()],
    () => sounds() && takeAudioFocus({ pause }),
  );

  return {
    engine,
    /** These two are for songs that the user has chosen. */
    startTrack(track: Track): Promise<void> {
      // Resets the count of failures, which the automatic steps must keep. The call below reaches
      // the inner `startTrack`, not this method.
      endSearch();
      return startTrack(track);
    },
    startAt(position: QueuePosition): Promise<void> {
      endSearch();
      return startAt(position);
    },
    resumeFromQueues,
    skip,
    pause,
    loadDetails,

    resume(): void {
      // The wish is set before the engine acts, because `recover` does nothing for a song that
      // isn't wanted.
      intent.want();
      session.setState({ isUnreachable: false });
      engine.resume();
    },

    stop(): void {
      stopWanting();
      engine.stop();
    },
  };
}
