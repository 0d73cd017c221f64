import { succeeds } from '@/lib/async/succeeds';
import { deletePlayerQueue } from '@/services/music/musicLibrary';
import { normalizeQueue } from '@/services/music/tracks/queue';
import type { PlayerSession } from '../core/session';
import type { PlayerCommands } from '../model/playerState';
import type { QueueList } from './queueList';

/** The commands through which pages keep the player's queues current. */
export const queueCommands = (session: PlayerSession, list: QueueList) =>
  ({
    updateQueueName(id, name) {
      const queue = list.find(id);
      if (!queue) return;
      list.put(normalizeQueue({ ...queue, name }));
      list.raiseRevision();
    },

    upsertQueue(source) {
      const queue = normalizeQueue(source);
      const held = list.find(queue.id);
      const tracks = queue.tracks.length > 0 ? queue.tracks : (held?.tracks ?? []);
      list.put({ ...held, ...queue, kind: queue.kind ?? held?.kind, tracks });
      session.setState({ viewQueueId: session.state().viewQueueId ?? queue.id });
      list.raiseRevision();
    },

    async removeQueue(id) {
      const { activeQueueId, viewQueueId } = session.state();
      const queue = list.find(id);
      if (!queue || id === activeQueueId || queue.kind === 'liked' || queue.kind === 'trial') return false;
      list.replaceAll(list.all().filter((other) => other !== queue));
      if (viewQueueId === id) session.setState({ viewQueueId: activeQueueId ?? list.all()[0]?.id ?? null });
      void succeeds(deletePlayerQueue(id));
      return true;
    },
  }) satisfies Partial<PlayerCommands>;
