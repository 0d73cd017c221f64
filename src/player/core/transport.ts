/*
 * Turns the player's controls into calls on the queues and the playback object. The commands mark
 * the session as interacted first, except restore, which leaves that mark alone. Those that take
 * an index look for a song there before they raise the list's revision and start playback. The
 * session's current state decides between pausing, resuming and starting from the queues.
 */
import { succeeds } from '@/lib/async/succeeds';
import { clamp } from '@/lib/numbers';
import { normalizeQueue } from '@/services/music/tracks/queue';
import type { PlayerCommands, RepeatMode } from '../model/playerState';
import { type Direction, indexOfTrack, positionIn, startOfKind } from '../model/queueRules';
import type { QueueContents } from '../queues/queueContents';
import type { QueueList } from '../queues/queueList';
import type { TrialQueue } from '../queues/trialQueue';
import type { Playback } from './playback';
import type { PlayerSession } from './session';

const NEXT_REPEAT_MODE: Record<RepeatMode, RepeatMode> = { all: 'one', one: 'shuffle', shuffle: 'all' };

/** The commands that start and control playback. */
export function transportCommands(
  session: PlayerSession,
  list: QueueList,
  trial: TrialQueue,
  contents: QueueContents,
  playback: Playback,
) {
  const { engine } = playback;
  const markInteraction = () => session.setStatus({ interacted: true });

  function skip(direction: Direction): void {
    markInteraction();
    if (!list.active()?.tracks.length) return;
    list.raiseRevision();
    playback.skip(direction);
  }

  function setRepeatMode(repeatMode: RepeatMode): void {
    markInteraction();
    session.setState({ repeatMode });
    engine.setRepeatMode(repeatMode);
  }

  return {
    async play(track) {
      markInteraction();
      const added = trial.add(track);
      list.select(added);
      await playback.startTrack(added.track);
    },

    async playPlaylist(source, startIndex = 0) {
      markInteraction();
      // Checked before adopt, so that an index without a song leaves the queues as they were.
      const requested = positionIn(source, startIndex);
      if (!requested) return;
      const queue = normalizeQueue({ ...source, kind: source.kind ?? list.find(source.id)?.kind });
      contents.adopt(queue);
      list.raiseRevision();
      // The song may have another index in the normalized queue, so it is looked up again. If it
      // isn't found, -1 becomes 0 and the first song starts.
      const index = Math.max(0, indexOfTrack(queue.tracks, source.tracks[requested.index]));
      await playback.startAt({ queue, index });
    },

    playAt(index) {
      markInteraction();
      const queue = list.find(session.state().viewQueueId) ?? list.active();
      if (!queue?.tracks[index]) return;
      list.raiseRevision();
      // A start can reject, for example without an access token. No caller waits for it here, so
      // succeeds absorbs that.
      void succeeds(playback.startAt({ queue, index }));
    },

    next: () => skip(1),
    prev: () => skip(-1),

    togglePause() {
      markInteraction();
      const { track, loading } = session.state();
      // Loading counts as playing, so a tap during a start pauses instead of starting again.
      if (loading || engine.isPlaying()) playback.pause();
      else if (track) playback.resume();
      else playback.resumeFromQueues();
    },

    seek(fraction) {
      markInteraction();
      if (!Number.isNaN(fraction)) engine.seek(clamp(fraction, 0, 1));
    },

    setRepeatMode,
    cycleRepeatMode: () => setRepeatMode(NEXT_REPEAT_MODE[session.state().repeatMode]),

    restore() {
      const { track, queueIndex, viewQueueId } = session.state();
      session.setState({ viewMode: 'bar' });
      if (track) {
        session.setState({ viewQueueId: list.active()?.id ?? viewQueueId });
        if (!engine.isPlaying()) playback.resume();
      } else if (!session.status().hotPreselected) {
        // Without a song, the session's index in the active queue is tried first, then the start
        // of a liked or trial queue.
        const target = positionIn(list.active(), queueIndex) ?? startOfKind(list.all(), 'liked', 'trial');
        if (target) playback.resumeFromQueues(target);
      }
    },
  } satisfies Partial<PlayerCommands>;
}
