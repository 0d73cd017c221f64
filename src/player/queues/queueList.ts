import { startTransition } from 'react';
import { mergeQueueLists, orderNormalized } from '@/services/music/tracks/queue';
import type { PlayerSession } from '../core/session';
import { findQueue, indexAfterReplacement, type QueuePosition } from '../model/queueRules';
import type { PlayerQueue, Track } from '../model/track';

export type QueueList = ReturnType<typeof createQueueList>;

/**
 * The only code that changes the list of queues. It expects normalised queues; those that it doesn't change
 * keep their identity.
 */
export function createQueueList(session: PlayerSession) {
  const all = () => session.state().queues;
  const find = (id: string | null) => findQueue(all(), id);
  const active = () => find(session.state().activeQueueId);

  /** Keeps the list sorted, and the index on the current song. */
  function replaceAll(unordered: readonly PlayerQueue[]): void {
    const { activeQueueId, queueIndex, track } = session.state();
    const queues = orderNormalized(unordered);
    const before = active()?.tracks ?? [];
    const after = findQueue(queues, activeQueueId)?.tracks ?? before;
    session.setState({
      queues,
      queueIndex: after === before ? queueIndex : indexAfterReplacement(before, after, queueIndex, track),
    });
  }

  /** Adds the queue, or replaces the one with its id. */
  function put(queue: PlayerQueue): void {
    const queues = all();
    replaceAll(
      find(queue.id) ? queues.map((held) => (held.id === queue.id ? queue : held)) : [...queues, queue],
    );
  }

  /**
   * For changes that the user hasn't asked for: they render at low priority, and are dropped while
   * the player is closed.
   */
  function inBackground(change: () => void): void {
    if (!session.status().closed) startTransition(change);
  }

  return {
    all,
    find,
    active,
    replaceAll,
    put,
    inBackground,

    /** Adds a catalogue's queues. Those in the list that already have tracks keep them. */
    merge(incoming: readonly PlayerQueue[]): void {
      if (incoming.length > 0) inBackground(() => replaceAll(mergeQueueLists(all(), incoming)));
    },

    /**
     * Removes the tracks for which `update` returns null. Does nothing if the queue is missing, or if every track is
     * returned unchanged.
     */
    updateTracks(id: string | null, update: (track: Track) => Track | null): void {
      const queue = find(id);
      const tracks = queue?.tracks.flatMap((track) => update(track) ?? []);
      if (queue?.tracks.some((track, index) => track !== tracks?.[index])) put({ ...queue, tracks: tracks! });
    },

    select({ queue, index }: QueuePosition): void {
      session.setState({ activeQueueId: queue.id, viewQueueId: queue.id, queueIndex: index });
    },

    /** Sets what the list view shows in place of missing tracks. */
    mark(key: 'loadingQueueIds' | 'unreadQueueIds', id: string, isMarked: boolean): void {
      const ids = session.state()[key];
      if (ids.includes(id) === isMarked) return;
      session.setState({ [key]: isMarked ? [...ids, id] : ids.filter((other) => other !== id) });
    },

    /** Requests a sync with the server. */
    raiseRevision: () => session.setStatus({ revision: session.status().revision + 1 }),
  };
}
