import { succeeds } from '@/lib/async/succeeds';
import { syncPlayerQueues } from '@/services/music/musicLibrary';
import { listMyPlaylists } from '@/services/music/playlists';
import { TRIAL_QUEUE_ID } from '@/services/music/tracks/queue';
import { isSyncablePersonalQueue, toServerQueue } from '@/services/music/tracks/queueRecords';
import type { PlayerSession } from '../core/session';
import { rememberOwnPlaylists, savePlayerState, saveQueuesCache, saveTrialList } from './deviceStorage';
import type { QueueList } from './queueList';
import { deferToIdle } from './scheduling';

const QUEUE_SYNC_DELAY_MS = 900;
const MAX_QUEUES_PER_SYNC = 15;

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

  function saveQueues(): void {
    const trial = list.find(TRIAL_QUEUE_ID);
    if (!trial) return;
    if (session.status().trialListLoaded) saveTrialList(trial.tracks);
    void saveQueuesCache(list.all(), session.state().activeQueueId);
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

  // Only changes of what is stored: thousands of songs take a while to write.
  whenReady(
    () => [
      session.status().trialListLoaded,
      list.find(TRIAL_QUEUE_ID)?.tracks,
      list.all().find(({ kind }) => kind === 'liked')?.tracks,
      list.active()?.tracks,
      list.active()?.name,
    ],
    () => deferToIdle(saveQueues),
  );

  whenReady(
    () => [session.status().revision],
    () => {
      if (session.status().revision === 0) return;
      const timer = setTimeout(() => void succeeds(syncWithServer()), QUEUE_SYNC_DELAY_MS);
      return () => clearTimeout(timer);
    },
  );
}
