import { shuffleWith } from '@/lib/shuffle';
import { isRecord, type JsonRecord } from '@/lib/values';
import { trackIds } from '@/player/model/identity';
import type { PlayerQueue, QueueKind, Track } from '@/player/model/track';
import { mergeTracks } from './mergeTrack';
import { normalizeTrack } from './normalizeTrack';

/** The audition queue: songs that were played individually. It always exists and always comes first. */
export const TRIAL_QUEUE_ID = '__trial__';
export const HOT_QUEUE_ID = '__hot_30__';
/** A queue of a single song, which is neither a playlist nor sent to the server. */
export const SINGLE_QUEUE_ID = '__single__';

const TRIAL_QUEUE_NAME = '试听';
export const DEFAULT_QUEUE_NAME = '歌单';

/** A queue as it comes from storage, the server or a page. */
export type QueueLike = JsonRecord | (Partial<Omit<PlayerQueue, 'tracks'>> & { tracks?: unknown });

export const isPlaylistQueueId = (id: unknown): boolean =>
  typeof id === 'string' && id !== '' && ![TRIAL_QUEUE_ID, HOT_QUEUE_ID, SINGLE_QUEUE_ID].includes(id);

/** Merges duplicates of a song into the first one. */
export function dedupeTracks(tracks: readonly Track[]): Track[] {
  const kept: Track[] = [];
  const placeOfId = new Map<string, number>();
  for (const track of tracks) {
    const place = Math.min(kept.length, ...trackIds(track).map((id) => placeOfId.get(id) ?? kept.length));
    const earlier = kept[place];
    const whole = earlier
      ? mergeTracks(earlier, { ...track, coverThumbnail: track.coverThumbnail ?? earlier.coverThumbnail })
      : track;
    kept[place] = whole;
    for (const id of trackIds(whole)) if (!placeOfId.has(id)) placeOfId.set(id, place);
  }
  return kept;
}

export const shuffleTracks = (tracks: readonly Track[]): Track[] => shuffleWith(tracks, Math.random);

export function normalizeQueue(record: QueueLike): PlayerQueue {
  const queue = record as Partial<PlayerQueue>;
  const tracks = Array.isArray(queue.tracks)
    ? dedupeTracks(queue.tracks.filter(isRecord).map(normalizeTrack))
    : [];
  if (queue.id === TRIAL_QUEUE_ID || queue.kind === 'trial') {
    return { ...queue, id: TRIAL_QUEUE_ID, name: TRIAL_QUEUE_NAME, kind: 'trial', tracks };
  }
  const kind = queue.id === HOT_QUEUE_ID ? 'hot' : queue.kind;
  return { ...queue, id: queue.id ?? '', name: queue.name || DEFAULT_QUEUE_NAME, kind, tracks };
}

const GROUPS: readonly (QueueKind | undefined)[] = ['trial', 'liked', 'hot', 'favorite'];
const groupOf = (queue: PlayerQueue): number => {
  const group = GROUPS.indexOf(queue.kind);
  return group < 0 ? GROUPS.length : group;
};

const hasId = (record: QueueLike): boolean => typeof record?.id === 'string' && record.id !== '';

/**
 * The queues without duplicates, the audition queue first, then by kind. A queue without tracks never
 * replaces one with tracks.
 */
export const orderQueues = (queues: readonly QueueLike[]): PlayerQueue[] =>
  orderNormalized(queues.filter(hasId).map(normalizeQueue));

/** The same for normalised queues, whose identity is kept. */
export function orderNormalized(queues: readonly PlayerQueue[]): PlayerQueue[] {
  const byId = new Map<string, PlayerQueue>();
  for (const queue of queues) {
    const earlier = byId.get(queue.id);
    if (!earlier || queue.tracks.length > 0 || earlier.tracks.length === 0) byId.set(queue.id, queue);
  }
  if (!byId.has(TRIAL_QUEUE_ID)) byId.set(TRIAL_QUEUE_ID, normalizeQueue({ id: TRIAL_QUEUE_ID }));
  return [...byId.values()].sort((one, other) => groupOf(one) - groupOf(other));
}

/**
 * Merges the queues of a catalogue, which often come without tracks; tracks that are already loaded are kept.
 */
export function mergeQueueLists(
  current: readonly PlayerQueue[],
  incoming: readonly QueueLike[],
): PlayerQueue[] {
  const byId = new Map(current.map((queue) => [queue.id, queue]));
  for (const record of incoming) {
    const queue = normalizeQueue(record);
    const held = byId.get(queue.id);
    byId.set(
      queue.id,
      held
        ? {
            ...held,
            ...queue,
            kind: queue.kind ?? held.kind,
            tracks: held.tracks.length > 0 ? held.tracks : queue.tracks,
          }
        : queue,
    );
  }
  return orderNormalized([...byId.values()].filter(hasId));
}
