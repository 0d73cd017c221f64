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
const CACHED_QUEUES = 3;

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

/** Thousands of songs with their lyrics would fill the web storage. */
const queuesCache = keyedStore<{ id: string; queues: PlayerQueue[] }>('vesaro-player-queues', 'queues');
/** Where earlier versions stored them. */
const oldQueuesCache = userRecord({
  key: (uid) => `vesaro_queues_cache_v2_${uid}`,
  parse: list<PlayerQueue>,
});

const isAlwaysCached = ({ kind }: PlayerQueue): boolean => kind === 'trial' || kind === 'liked';

export async function readQueuesCache(activeQueueId: string | null): Promise<PlayerQueue[]> {
  const uid = getAuthUid();
  if (!uid) return [];
  const copy = await queuesCache.get(uid).catch(() => undefined);
  const stored = (copy?.queues ?? oldQueuesCache.read(uid) ?? []).filter(
    isRecord,
  ) as unknown as PlayerQueue[];
  const wanted = stored.filter((queue) => isAlwaysCached(queue) || queue.id === activeQueueId);
  return wanted.length > 0 ? orderQueues(wanted) : [];
}

export async function saveQueuesCache(
  queues: readonly PlayerQueue[],
  activeQueueId: string | null,
): Promise<void> {
  const uid = getAuthUid();
  if (!uid) return;
  const kept = queues.filter(
    (queue) => isAlwaysCached(queue) || (queue.id === activeQueueId && queue.tracks.length > 0),
  );
  await succeeds(queuesCache.put({ id: uid, queues: kept.slice(0, CACHED_QUEUES) }));
  oldQueuesCache.remove(uid);
}

export async function clearQueuesCache(): Promise<void> {
  const uid = getAuthUid();
  if (!uid) return;
  oldQueuesCache.remove(uid);
  await succeeds(queuesCache.remove(uid));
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
