import { succeeds } from '@/lib/async/succeeds';
import { deleteLocalDatabase, localDatabaseNames } from '@/lib/storage/indexedDb';
import { keyedStore } from '@/lib/storage/keyedStore';
import { userRecord } from '@/lib/storage/userRecord';
import { isRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { orderQueues } from '@/services/music/tracks/queue';
import type { PlayerQueue, Track } from '../model/track';

/**
 * The data that the player stores on the device for each account, so that it can show its lists at
 * once after a restart.
 */

const TRIAL_LIST_LIMIT = 50;

export interface StoredPlayerState {
  activeQueueId: string;
  queueIndex: number;
}

const list = <Item>(json: unknown): Item[] | null => (Array.isArray(json) ? json : null);

const trialList = userRecord({ key: (uid) => `vesaro_trial_list_${uid}`, parse: list<Track> });
const state = userRecord<StoredPlayerState>({
  key: (uid) => `vesaro_player_state_${uid}`,
  parse: (json) =>
    isRecord(json) && typeof json.activeQueueId === 'string' && typeof json.queueIndex === 'number'
      ? { activeQueueId: json.activeQueueId, queueIndex: json.queueIndex }
      : null,
});

export const readTrialList = (): Track[] => trialList.read(getAuthUid()) ?? [];

export function saveTrialList(tracks: readonly Track[]): void {
  trialList.write(getAuthUid(), tracks.slice(-TRIAL_LIST_LIMIT));
}

export const readPlayerState = (): StoredPlayerState | null => state.read(getAuthUid());

export function savePlayerState(record: StoredPlayerState): void {
  state.write(getAuthUid(), record);
}

export function clearPlayerState(): void {
  state.remove(getAuthUid());
}

const ownPlaylists = userRecord({ key: (uid) => `vesaro_own_playlists_${uid}`, parse: list<string> });

/** The ids of all playlists that the user has ever had, as far as this device knows, together with these. */
export function rememberOwnPlaylists(playlists: readonly { id: string }[] = []): Set<string> {
  const known = new Set(ownPlaylists.read(getAuthUid()));
  for (const { id } of playlists) known.add(id);
  ownPlaylists.write(getAuthUid(), [...known]);
  return known;
}

/** The queues that show at once after a restart. */
export const CACHED_QUEUES = ['trial', 'liked', 'active'] as const;
type CachedQueue = (typeof CACHED_QUEUES)[number];

/**
 * Each queue has a record of its own, and none is in the web storage: thousands of liked songs would fill that, and
 * take a while to write whenever another queue changes.
 */
const queuesCache = keyedStore<{ id: string; queue: PlayerQueue }>('vesaro-player-queues', 'queues');
const cacheIds = (uid: string): string[] => CACHED_QUEUES.map((cached) => `${uid}:${cached}`);
/** Where earlier versions stored them. */
const oldQueuesCache = userRecord({
  key: (uid) => `vesaro_queues_cache_v2_${uid}`,
  parse: list<PlayerQueue>,
});

const isAlwaysCached = ({ kind }: PlayerQueue): boolean => kind === 'trial' || kind === 'liked';

export function cachedAs(queue: PlayerQueue, activeQueueId: string | null): CachedQueue | undefined {
  if (isAlwaysCached(queue)) return queue.kind as CachedQueue;
  return queue.id === activeQueueId && queue.tracks.length > 0 ? 'active' : undefined;
}

export async function readQueuesCache(activeQueueId: string | null): Promise<PlayerQueue[]> {
  const uid = getAuthUid();
  if (!uid) return [];
  const records = await queuesCache.getMany(cacheIds(uid)).catch(() => []);
  const stored = records.length > 0 ? records.map(({ queue }) => queue) : (oldQueuesCache.read(uid) ?? []);
  const wanted = stored.filter(
    (queue) => isRecord(queue) && (isAlwaysCached(queue) || queue.id === activeQueueId),
  );
  return wanted.length > 0 ? orderQueues(wanted) : [];
}

/** Published songs are most of the liked ones, and their lyrics are read again at every start. */
const withoutLyrics = (track: Track): Track => (track.libraryId ? { ...track, lyrics: '' } : track);

/** Stores those of the queues that belong into the cache, and leaves the others there as they are. */
export async function saveQueuesCache(
  queues: readonly PlayerQueue[],
  activeQueueId: string | null,
): Promise<void> {
  const uid = getAuthUid();
  if (!uid) return;
  const saves = queues.map(async (queue) => {
    const cached = cachedAs(queue, activeQueueId);
    const tracks = cached === 'liked' ? queue.tracks.map(withoutLyrics) : queue.tracks;
    if (cached) await succeeds(queuesCache.put({ id: `${uid}:${cached}`, queue: { ...queue, tracks } }));
  });
  await Promise.all(saves);
  oldQueuesCache.remove(uid);
}

export async function clearQueuesCache(): Promise<void> {
  const uid = getAuthUid();
  if (!uid) return;
  oldQueuesCache.remove(uid);
  await Promise.all(cacheIds(uid).map((id) => succeeds(queuesCache.remove(id))));
}

const OLD_AUDIO_CACHE = 'vesaro-music-cache-';

/** Deletes the audio caches that earlier versions left on the device. Resolves to true when none is left. */
export async function deleteMusicCacheDatabases(authUid?: string): Promise<boolean> {
  if (typeof indexedDB === 'undefined') return true;
  const uid = authUid ?? getAuthUid();
  const names = new Set([`${OLD_AUDIO_CACHE}_anon`]);
  if (uid) names.add(OLD_AUDIO_CACHE + uid);
  for (const name of await localDatabaseNames()) if (name.startsWith(OLD_AUDIO_CACHE)) names.add(name);
  const deleted = await Promise.all([...names].map((name) => deleteLocalDatabase(name)));
  return deleted.every(Boolean);
}
