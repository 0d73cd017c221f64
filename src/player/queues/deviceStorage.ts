import { deleteLocalDatabase, localDatabaseNames } from '@/lib/storage/indexedDb';
import { type StoredRecord, storedRecord } from '@/lib/storage/storedRecord';
import { isRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { orderQueues } from '@/services/music/tracks/queue';
import type { PlayerQueue, Track } from '../model/track';

/** What the player keeps on the device for each account, so that it shows its lists at once after a restart. */

const TRIAL_LIST_LIMIT = 50;
const CACHED_QUEUES = 3;

export interface StoredPlayerState {
  activeQueueId: string;
  queueIndex: number;
}

const list = <Item>(parsed: unknown): Item[] | null => (Array.isArray(parsed) ? parsed : null);
const playerState = (parsed: unknown): StoredPlayerState | null =>
  isRecord(parsed) && typeof parsed.activeQueueId === 'string' && typeof parsed.queueIndex === 'number'
    ? { activeQueueId: parsed.activeQueueId, queueIndex: parsed.queueIndex }
    : null;

/** The signed-in account's record, or null: a visitor keeps nothing. */
function ownRecord<Value>(
  name: string,
  accept: (parsed: unknown) => Value | null,
): StoredRecord<Value> | null {
  const uid = getAuthUid();
  return uid ? storedRecord(`${name}_${uid}`, accept) : null;
}

const trialList = () => ownRecord('vesaro_trial_list', list<Track>);
const state = () => ownRecord('vesaro_player_state', playerState);
const queuesCache = () => ownRecord('vesaro_queues_cache_v2', list<PlayerQueue>);

export const readTrialList = (): Track[] => trialList()?.read() ?? [];

export function saveTrialList(tracks: readonly Track[]): void {
  trialList()?.write(tracks.slice(-TRIAL_LIST_LIMIT));
}

export const readPlayerState = (): StoredPlayerState | null => state()?.read() ?? null;

export function savePlayerState(record: StoredPlayerState): void {
  state()?.write(record);
}

export function clearPlayerState(): void {
  state()?.remove();
}

const isAlwaysCached = ({ kind }: PlayerQueue): boolean => kind === 'trial' || kind === 'liked';

export function readQueuesCache(activeQueueId: string | null): PlayerQueue[] {
  const stored = (queuesCache()?.read() ?? []).filter(isRecord) as unknown as PlayerQueue[];
  const wanted = stored.filter((queue) => isAlwaysCached(queue) || queue.id === activeQueueId);
  return wanted.length > 0 ? orderQueues(wanted) : [];
}

export function saveQueuesCache(queues: readonly PlayerQueue[], activeQueueId: string | null): void {
  const kept = queues.filter(
    (queue) => isAlwaysCached(queue) || (queue.id === activeQueueId && queue.tracks.length > 0),
  );
  queuesCache()?.write(kept.slice(0, CACHED_QUEUES));
}

export function clearQueuesCache(): void {
  queuesCache()?.remove();
}

const OLD_AUDIO_CACHE = 'vesaro-music-cache-';

/** Removes the audio caches that earlier versions left on the device; true when none is left. */
export async function deleteMusicCacheDatabases(authUid?: string): Promise<boolean> {
  if (typeof indexedDB === 'undefined') return true;
  const uid = authUid ?? getAuthUid();
  const names = new Set([`${OLD_AUDIO_CACHE}_anon`]);
  if (uid) names.add(OLD_AUDIO_CACHE + uid);
  for (const name of await localDatabaseNames()) if (name.startsWith(OLD_AUDIO_CACHE)) names.add(name);
  const deleted = await Promise.all([...names].map((name) => deleteLocalDatabase(name)));
  return deleted.every(Boolean);
}
