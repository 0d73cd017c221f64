import { succeeds } from '@/lib/async/succeeds';
import { cachedByIdentity } from '@/lib/state/cachedByIdentity';
import { syncPlayerQueues } from '@/services/music/musicLibrary';
import { listMyPlaylists } from '@/services/music/playlists';
import { TRIAL_QUEUE_ID } from '@/services/music/tracks/queue';
import { isSyncablePersonalQueue, toServerQueue } from '@/services/music/tracks/queueRecords';
import type { PlayerSession } from '../core/session';
import type { Track } from '../model/track';
import {
  CACHED_QUEUES,
  cachedAs,
  rememberOwnPlaylists,
  savePlayerState,
  saveQueuesCache,
  saveTrialList,
} from './deviceStorage';
import type { QueueList } from './queueList';
import { deferToIdle } from './scheduling';

const QUEUE_SYNC_DELAY_MS = 900;
const MAX_QUEUES_PER_SYNC = 15;

/**
 * What a start shows of the songs. Their URLs change with every reading, and details with every song that is played:
 * for these alone, thousands of songs aren't written again.
 */
const shownSongs = cachedByIdentity((tracks: readonly Track[]) =>
  tracks.map(({ id, title, coverImage }) => [id, title, coverImage].join(' ')).join('\n'),
);

/**
 * Writes the queues to the device and the server, but only after all are loaded, so that an incomplete list
 * never overwrites a complete one.
 */
export function persistQueues(session: PlayerSession, list: QueueList): void {
  const isReady = () => session.status().stage === 'ready';
  const whenReady = (dependencies: () => unknown[], effect: () => unknown) =>
    session.watch(
      () => [isReady(), ...dependencies()],
      () => isReady() && effect(),
    );

  function saveSelection(): void {
    const { activeQueueId, queueIndex } = session.state();
    if (activeQueueId) savePlayerState({ activeQueueId, queueIndex });
  }

  function saveTrial(): void {
    const trial = list.find(TRIAL_QUEUE_ID);
    if (trial && session.status().trialListLoaded) saveTrialList(trial.tracks);
  }

  async function syncWithServer(): Promise<void> {
    const playlists = await listMyPlaylists();
    if (session.signal.aborted) return;
    // The stored copy of an own playlist would outlive its deletion on another device.
    const own = rememberOwnPlaylists(playlists);
    const { queues, activeQueueId, queueIndex } = session.state();
    const records = queues
      .filter((queue) => isSyncablePersonalQueue(queue) && !own.has(queue.id))
      .slice(0, MAX_QUEUES_PER_SYNC)
      .map((queue) => toServerQueue(queue, queue.id === activeQueueId ? queueIndex : 0));
    if (records.length > 0) await syncPlayerQueues(records);
  }

  whenReady(() => [session.state().activeQueueId, session.state().queueIndex], saveSelection);

  whenReady(
    () => [session.status().trialListLoaded, list.find(TRIAL_QUEUE_ID)?.tracks],
    () => deferToIdle(saveTrial),
  );

  for (const cached of CACHED_QUEUES) {
    const find = () => list.all().find((queue) => cachedAs(queue, session.state().activeQueueId) === cached);
    const save = () => {
      const queue = find();
      if (queue) void saveQueuesCache([queue], session.state().activeQueueId);
    };
    whenReady(
      () => {
        const queue = find();
        return [queue?.id, queue?.name, queue && shownSongs(queue.tracks)];
      },
      () => deferToIdle(save),
    );
  }

  whenReady(
    () => [session.status().revision],
    () => {
      if (session.status().revision === 0) return;
      const timer = setTimeout(() => void succeeds(syncWithServer()), QUEUE_SYNC_DELAY_MS);
      return () => clearTimeout(timer);
    },
  );
}
