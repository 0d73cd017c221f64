import { listenerList } from '@/lib/async/listeners';
import type { JsonRecord } from '@/lib/values';
import {
  type CachedQueryOptions,
  getCachedQuery,
  invalidateCachedQueries,
  peekCachedQuery,
} from '@/services/api/accountQueryCache';
import { fetchApiJson, profileWorksRequest } from '@/services/api/bffFetch';
import { ignoreMissing, repeatIfCut } from '@/services/api/failures';
import { errorStatus } from '@/services/api/replies';
import { invalidateCharts } from '@/services/music/musicCharts';
import { announceSongChange } from '@/services/music/songChanges';

export type WorkType = 'music' | 'image' | 'mv' | 'playlist';
export type WorkInteractionType = 'like' | 'collect';
export type WorkVisibility = 'public' | 'private';

/** A work that was published on a profile, as the server returns it. */
export interface ProfileWork {
  id: string;
  work_type: WorkType;
  title: string | null;
  description: string | null;
  owner_id: string;
  owner_profile: { id: string; display_name: string | null; avatar_url: string | null } | null;
  media_url: string | null;
  cover_url: string | null;
  cover_thumbnail_url: string | null;
  visibility: WorkVisibility;
  review_status: string;
  source_table: string | null;
  source_id: string | null;
  source_vault_item_id: string | null;
  like_count: number;
  collect_count: number;
  comment_count: number;
  created_at: string;
  metadata: JsonRecord | null;
}

export interface WorkListOptions {
  /** Called with the new list after a refresh in the background. */
  onBackgroundUpdate?: (works: ProfileWork[]) => void;
  /** How many works of the list to skip. Only its beginning is cached. */
  offset?: number;
  /** Up to this age the cached list is returned without a refresh. */
  freshForMs?: number;
}

/** Of everything that changes with a like, a collection or a publication. */
export const WORKS_CACHE = 'profile-works:';
const DEFAULT_LIMIT = 60;
const MINUTE_MS = 60_000;
const STALE_MS = 10 * MINUTE_MS;
const DAY_MS = 24 * 60 * MINUTE_MS;
const cacheTimes: CachedQueryOptions = {
  freshForMs: 5 * MINUTE_MS,
  staleForMs: STALE_MS,
  persistForMs: DAY_MS,
};

const listKey = (scope: string, limit: number): string => `${WORKS_CACHE}${scope}:limit=${limit}`;

function listWorks(
  scope: string,
  path: string,
  limit: number,
  { offset = 0, ...options }: WorkListOptions & Partial<CachedQueryOptions<ProfileWork[]>> = {},
  query: Record<string, string> = {},
): Promise<ProfileWork[]> {
  const load = async () => {
    const search = new URLSearchParams({ limit: String(limit), offset: String(offset), ...query });
    const { data } = await profileWorksRequest(`/api/profile-works/${path}?${search}`);
    return Array.isArray(data) ? (data as ProfileWork[]) : [];
  };
  if (offset > 0) return load();
  return getCachedQuery(listKey(scope, limit), load, { ...cacheTimes, ...options });
}

export const listMyProfileWorks = (limit = DEFAULT_LIMIT, options?: WorkListOptions) =>
  listWorks('mine', 'mine', limit, options);

export const peekMyProfileWorks = (limit = DEFAULT_LIMIT) =>
  peekCachedQuery<ProfileWork[]>(listKey('mine', limit), DAY_MS);

/** Asks the service each time, since nothing tells this device what others publish or remove. */
export const listUserProfileWorks = (userId: string, limit = DEFAULT_LIMIT, options?: WorkListOptions) =>
  listWorks(`user:${userId}`, `users/${encodeURIComponent(userId)}`, limit, { ...options, freshForMs: 0 });

export const listPublicProfileWorks = (
  workType: WorkType | 'all' = 'all',
  limit = DEFAULT_LIMIT,
  options?: WorkListOptions,
) =>
  listWorks(
    `public:${workType}`,
    'public',
    limit,
    options,
    workType === 'all' ? {} : { work_type: workType },
  );

/** The works that the signed-in user has liked or collected. */
export const listInteractionWorks = (
  type: WorkInteractionType,
  limit = DEFAULT_LIMIT,
  options?: WorkListOptions,
) => listWorks(`interaction:${type}`, `interactions/${encodeURIComponent(type)}`, limit, options);

export const peekInteractionWorks = (type: WorkInteractionType, limit = DEFAULT_LIMIT) =>
  peekCachedQuery<ProfileWork[]>(listKey(`interaction:${type}`, limit), STALE_MS);

/** Invalidates all cached lists of works. */
export function invalidateProfileWorks(): void {
  invalidateCachedQueries(WORKS_CACHE);
  invalidateCharts();
}

const workPath = (id: string): string => `/api/profile-works/${encodeURIComponent(id)}`;

const workKey = (id: string): string => `${WORKS_CACHE}work:${id}`;

/** For what is about to be changed: unlike `getProfileWork`, it never joins a read that has begun earlier. */
export const readStoredWork = async (id: string): Promise<ProfileWork> =>
  (await fetchApiJson<{ data: ProfileWork }>(workPath(id))).data;

/** Always asks the service. */
export async function getProfileWork(id: string): Promise<ProfileWork> {
  try {
    return await getCachedQuery(workKey(id), () => readStoredWork(id), {
      ...cacheTimes,
      persistForMs: 0,
      force: true,
    });
  } catch (error) {
    // The work was removed or hidden, and the cached lists would go on showing it.
    if (errorStatus(error) === 404) invalidateProfileWorks();
    throw error;
  }
}

/** The work as it was last loaded, for use without a connection. */
export const peekProfileWork = (id: string) => peekCachedQuery<ProfileWork>(workKey(id), DAY_MS);

const changes = listenerList<ProfileWork>();

/** Calls back with each work that the user has changed, on any screen. Returns a cleanup function. */
export const onWorkChange = changes.subscribe;

async function changeWork(path: string, body: JsonRecord): Promise<ProfileWork> {
  const send = () => profileWorksRequest<{ data: ProfileWork }>(path, { method: 'PATCH', body });
  const { data } = await repeatIfCut(send);
  invalidateProfileWorks();
  changes.notify(data);
  return data;
}

export const updateProfileWorkDescription = (id: string, description: string): Promise<ProfileWork> =>
  changeWork(`${workPath(id)}/description`, { description });

export interface ProfileWorkChanges {
  title?: string;
  description?: string;
  visibility?: WorkVisibility;
  publishPrompt?: boolean;
  prompt?: string;
}

/** Changes only the given fields. */
export async function manageProfileWork(id: string, changes: ProfileWorkChanges): Promise<ProfileWork> {
  const { title, description, visibility, publishPrompt, prompt } = changes;
  // Undefined fields are left out of the JSON.
  const work = await changeWork(`${workPath(id)}/manage`, {
    title,
    description,
    visibility,
    publish_prompt: publishPrompt,
    prompt,
  });
  if (work.work_type === 'music' && work.source_vault_item_id)
    announceSongChange({ id: work.source_vault_item_id, title: work.title ?? undefined });
  return work;
}

export async function deleteProfileWork(id: string): Promise<void> {
  await repeatIfCut(() => profileWorksRequest(workPath(id), { method: 'DELETE' })).catch(ignoreMissing);
  invalidateProfileWorks();
}
