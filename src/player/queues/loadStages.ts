import { isPlaylistQueueId, TRIAL_QUEUE_ID } from '@/services/music/tracks/queue';
import type { PlayerSession } from '../core/session';
import type { Catalogs } from './catalogs';
import { readPlayerState, readQueuesCache } from './deviceStorage';
import type { QueueContents } from './queueContents';
import type { QueueList } from './queueList';
import { nextIdle } from './scheduling';
import type { TrialQueue } from './trialQueue';

const MAX_PREFETCHED_QUEUES = 20;

interface Dependencies {
  session: PlayerSession;
  list: QueueList;
  trial: TrialQueue;
  contents: QueueContents;
  catalogs: Catalogs;
}

/** Resolves when the player is no longer held back, or earlier if a page starts a song. */
const released = (session: PlayerSession): Promise<void> =>
  new Promise((resolve) => {
    const isReleased = () => !session.status().heldBack || session.status().stage !== 'deferred';
    session.watch(
      () => [isReleased()],
      () => isReleased() && resolve(),
    );
  });

/** Loads the list of queues after the sign-in: the essentials at once, the rest when the app is idle. */
export async function loadQueuesInStages({
  session,
  list,
  trial,
  contents,
  catalogs,
}: Dependencies): Promise<void> {
  const essentials = Promise.all([trial.load(), catalogs.loadOwnPlaylists()]);
  void catalogs.loadHotQueue();

  await released(session);
  session.setStatus({ stage: 'critical' });
  const isAnswered = (id: string) =>
    id === TRIAL_QUEUE_ID ? session.status().trialListLoaded : contents.isLoaded(id);
  const cached = await readQueuesCache(readPlayerState()?.activeQueueId ?? null);
  // The cache must not refill a queue that the server has just reported as empty.
  list.merge(cached.filter(({ id }) => !isAnswered(id)));
  await essentials;
  catalogs.dropDeletedPlaylists();

  await nextIdle(session);
  session.setStatus({ stage: 'catalog' });
  await catalogs.loadFavorites();
  if (session.signal.aborted) return;
  catalogs.hydrateLastActivePlaylist();
  await catalogs.loadServerQueues();

  session.setStatus({ stage: 'ready' });
  await nextIdle(session);
  const shells = list.all().filter(({ id, tracks }) => isPlaylistQueueId(id) && tracks.length === 0);
  for (const { id } of shells.slice(0, MAX_PREFETCHED_QUEUES)) await contents.loadQueueTracks(id);
}
