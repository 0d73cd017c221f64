/*
 * Applies a page's changes to the queue list and keeps the viewed queue valid. Renaming and
 * upserting raise the revision, which persistQueues watches to sync with the server; both ways of
 * removing share one helper that deletes the server's copy directly.
 */
import { succeeds } from '@/lib/async/succeeds';
import { deletePlayerQueue } from '@/services/music/musicLibrary';
import { normalizeQueue } from '@/services/music/tracks/queue';
import type { PlayerSession } from '../core/session';
import type { PlayerCommands } from '../model/playerState';
import type { QueueContents } from './queueContents';
import type { QueueList } from './queueList';
import type { TrialQueue } from './trialQueue';

/** The commands with which pages update the player's queues. */
export function queueCommands(
  session: PlayerSession,
  list: QueueList,
  trial: TrialQueue,
  contents: QueueContents,
) {
  function remove(id: string): void {
    const { activeQueueId, viewQueueId } = session.state();
    list.replaceAll(list.all().filter((queue) => queue.id !== id));
    // Read after the list was replaced, so the first queue can't be the removed one.
    if (viewQueueId === id) session.setState({ viewQueueId: activeQueueId ?? list.all()[0]?.id ?? null });
    void succeeds(deletePlayerQueue(id));
  }

  return {
    updateQueueName(id, name) {
      const queue = list.find(id);
      if (!queue) return;
      list.put(normalizeQueue({ ...queue, name }));
      list.raiseRevision();
    },

    upsertQueue(source) {
      const queue = normalizeQueue(source);
      const held = list.find(queue.id);
      // A source without songs doesn't empty a queue: if 12 are held and 0 passed in, the 12 stay.
      const tracks = queue.tracks.length > 0 ? queue.tracks : (held?.tracks ?? []);
      contents.adopt({ ...held, ...queue, kind: queue.kind ?? held?.kind, tracks });
      session.setState({ viewQueueId: session.state().viewQueueId ?? queue.id });
      list.raiseRevision();
    },

    async removeQueue(id) {
      const { activeQueueId } = session.state();
      const queue = list.find(id);
      if (!queue || id === activeQueueId || queue.kind === 'liked' || queue.kind === 'trial') return false;
      remove(id);
      return true;
    },

    // Unlike removeQueue, this also removes an active or liked queue.
    dropPlaylist(id) {
      const { activeQueueId, track } = session.state();
      if (id === activeQueueId) {
        // The song keeps playing without its playlist, so it is moved to the audition queue.
        if (track) list.select(trial.add(track));
        else session.setState({ activeQueueId: null, queueIndex: -1 });
      }
      // Must come last: remove reads activeQueueId afresh and may make that queue the viewed one.
      remove(id);
    },
  } satisfies Partial<PlayerCommands>;
}
