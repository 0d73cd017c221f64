/*
 * Sends the user's changes to songs, likes, the audition queue and the player queues to the
 * server, and reads the queues back. After a successful change, the functions for covers, titles
 * and likes bring the rest of the app up to date, by dropping cached lists or announcing the new
 * values. Changes of the audition queue are also kept in order among themselves, through the
 * shared `trialChanges`.
 */
import { userSignal } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { apiJson } from '@/services/api/apiRequest';
import { bffFetch, roleApiRequest } from '@/services/api/bffFetch';
import { repeatIfCut } from '@/services/api/failures';
import { acceptedReply } from '@/services/api/replies';
import { invalidateProfileWorks } from '@/services/works/profileWorks';
import { invalidateCharts } from './musicCharts';
import { songChangeRequest } from './songChanges';

/** Songs of the vault and of the public library, and the player's data on the server. */

const songPath = (libraryId: string): string => `/api/music-library/${encodeURIComponent(libraryId)}`;

export async function setMusicCover(
  songId: string,
  coverUrl: string,
  isSaved: boolean,
  imageSourceType: string,
  imageId: string,
): Promise<void> {
  const json = {
    song_id: songId,
    cover_url: coverUrl,
    is_saved: isSaved,
    image_source_type: imageSourceType,
    image_id: imageId,
  };
  // Obtained before the request but called after it, so a failed request throws first and nothing
  // is announced. The key holds the field and the song, which keeps cover and title changes apart.
  const announce = songChangeRequest(`cover:${songId}`);
  await repeatIfCut(() => roleApiRequest('/api/role/music/cover', { json }));
  // If the song was published, its work also has the new cover.
  invalidateProfileWorks();
  announce({ id: songId, coverImage: coverUrl });
}

export async function renameMusic(
  itemId: string,
  title: string,
): Promise<{ item_id: string; title: string }> {
  const path = `/api/role/music/${encodeURIComponent(itemId)}/title`;
  const announce = songChangeRequest(`title:${itemId}`);
  const reply = await repeatIfCut(() =>
    roleApiRequest<{ item_id: string; title: string }>(path, {
      method: 'PATCH',
      json: { title },
    }),
  );
  // If the reply has no title or an empty one, the requested title is announced. The returned
  // object still has the server's value.
  announce({ id: itemId, title: reply.title || title });
  return { item_id: reply.item_id, title: reply.title };
}

export async function setMusicLibraryLike(
  libraryId: string,
  liked: boolean,
): Promise<{ like_count?: number } & JsonRecord> {
  // The body states the wanted like, not a toggle, so a repeated request can't reverse the first.
  const reply = await repeatIfCut(async () =>
    acceptedReply(await bffFetch(`${songPath(libraryId)}/like`, { json: { liked } })),
  );
  // The cached charts may still hold the old count.
  invalidateCharts();
  return reply;
}

export interface PlayReport {
  source: 'player';
  trigger: 'threshold_30_percent';
  played_ms: number;
  duration_ms: number;
  queue_id?: string;
  repeat_mode: string;
}

/** Plays of visitors count, too, so the report is anonymous. */
export async function recordMusicLibraryPlay(
  libraryId: string,
  report: PlayReport | Record<string, never> = {},
): Promise<JsonRecord> {
  return apiJson(`${songPath(libraryId)}/play`, { json: report }, { token: null, timeZone: true });
}

/** The songs of the audition queue, as the player has sent them. */
export const listTrialTracks = async (): Promise<JsonRecord[]> =>
  (await roleApiRequest<{ tracks?: JsonRecord[] }>('/api/role/trial/list')).tracks ?? [];

/** Unanswered changes. One that overtook an earlier one of the other kind would be undone by it. */
const trialChanges = { add: new Set<Promise<unknown>>(), remove: new Set<Promise<unknown>>() };

/**
 * Waits for the unanswered changes of the other kind, then sends its own; changes of the same kind
 * run side by side. If A is added, then removed, and B is added, the removal waits for the first
 * addition, and B waits for the removal. Each change waits only for earlier ones, so they can't
 * block each other.
 */
async function changeTrialList(kind: 'add' | 'remove', send: () => Promise<unknown>): Promise<void> {
  // Taken at the call, because another user may be signed in when the wait is over.
  const signal = userSignal();
  // `allSettled` never rejects, so a failed earlier change doesn't prevent this one.
  const change = Promise.allSettled(trialChanges[kind === 'add' ? 'remove' : 'add']).then(() => {
    // It would change the next account's list.
    signal.throwIfAborted();
    return send();
  });
  // Must happen before the first `await`: a change of the other kind that is called right
  // afterwards has to find this one in the set.
  trialChanges[kind].add(change);
  // Removes the entry after a failure, too, while the error still reaches the caller.
  await change.finally(() => trialChanges[kind].delete(change));
}

export const addTrialTrack = (track: { id: string }): Promise<void> =>
  changeTrialList('add', () => roleApiRequest('/api/role/trial/add', { json: { track } }));

/**
 * Repeating it is harmless to the list, since the same id is deleted again. An addition is passed
 * on without `repeatIfCut`.
 */
export const removeTrialTrack = (id: string): Promise<void> =>
  changeTrialList('remove', () =>
    repeatIfCut(() => roleApiRequest(`/api/role/trial/${encodeURIComponent(id)}`, { method: 'DELETE' })),
  );

/** A queue as it is stored on the server. */
export interface ServerQueue {
  id: string;
  name: string;
  kind?: string;
  tracks: object[];
  last_played_index: number;
}

/**
 * Only the id is certain in a summary; `getPlayerQueue` asks for the whole queue.
 */
export interface QueueSummary {
  id: string;
  name?: string;
  kind?: string;
  song_count?: number;
  tracks?: object[];
}

const queuePath = (id: string): string => `/api/role/player-queues/${encodeURIComponent(id)}`;

export async function listPlayerQueueSummaries(): Promise<QueueSummary[]> {
  const path = '/api/role/player-queues/list?summary_only=true';
  return (await roleApiRequest<{ queues?: QueueSummary[] }>(path)).queues ?? [];
}

/**
 * A `null` from the server becomes undefined, too, so callers have one case for a missing queue.
 */
export const getPlayerQueue = async (id: string): Promise<ServerQueue | undefined> =>
  (await roleApiRequest<{ queue?: ServerQueue }>(queuePath(id))).queue ?? undefined;

/**
 * Sends all given queues in one request. Errors reach the caller, and nothing is repeated here.
 */
export async function syncPlayerQueues(queues: readonly ServerQueue[]): Promise<void> {
  await roleApiRequest('/api/role/player-queues/sync', { json: { queues } });
}

export async function deletePlayerQueue(id: string): Promise<void> {
  await repeatIfCut(() => roleApiRequest(queuePath(id), { method: 'DELETE' }));
}
