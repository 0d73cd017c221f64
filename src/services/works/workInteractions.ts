/*
 * Reads and sets somebody's likes and collections of works, songs and playlists, and lists
 * interactions with their own works for an inbox. An interaction becomes snake-case request
 * fields, and the reply becomes a typed state with defaults for what is absent. Setting one then
 * calls `invalidateProfileWorks`, and a song's like also goes to the listeners that are shared by
 * the whole module.
 */
import { clamp } from '@/lib/numbers';
import { asRecord, asText, finiteNumber, isRecord, type JsonRecord } from '@/lib/values';
import { getCachedQuery } from '@/services/api/accountQueryCache';
import { profileWorksRequest } from '@/services/api/bffFetch';
import { isAfterCursor } from '@/services/inbox/readCursors';
import { invalidateProfileWorks, WORKS_CACHE, type WorkInteractionType } from './profileWorks';

export interface WorkInteraction {
  interactionType: WorkInteractionType;
  targetType: 'profile_work' | 'music_library' | 'playlist_library';
  targetId: string;
}

export interface WorkInteractionState {
  active: boolean;
  matchedCount: number;
  interactionCount: number;
}

export interface SongLike {
  libraryId: string;
  isLiked: boolean;
  /** How many people like the song. */
  count: number;
}

/**
 * A set, so a function that is registered twice is called once per like, and its first cleanup
 * removes it.
 */
const songLikeListeners = new Set<(like: SongLike) => void>();

/** Calls back whenever the user likes a song or removes a like, on any screen. Returns a cleanup function. */
export function onSongLike(listener: (like: SongLike) => void): () => void {
  songLikeListeners.add(listener);
  // `void` drops the boolean of `delete`, so that the cleanup returns nothing, as a React effect
  // expects.
  return () => void songLikeListeners.delete(listener);
}

const MARK_FRESH_MS = 5 * 60_000;
const INTERACTIONS_PATH = '/api/profile-works/interactions';

/**
 * Serves both as the query of the status request and as part of the body of the POST, so a renamed
 * field changes both.
 */
const interactionQuery = ({ interactionType, targetType, targetId }: WorkInteraction) => ({
  interaction_type: interactionType,
  target_type: targetType,
  target_id: targetId,
});

/**
 * A count that is absent or no finite number becomes 0, and an absent `active` becomes false.
 */
const interactionState = (reply: JsonRecord): WorkInteractionState => ({
  active: Boolean(reply.active),
  matchedCount: finiteNumber(reply.matched_count) ?? 0,
  interactionCount: finiteNumber(reply.interaction_count) ?? 0,
});

export async function getWorkInteractionStatus(interaction: WorkInteraction): Promise<WorkInteractionState> {
  const query = new URLSearchParams(interactionQuery(interaction));
  return interactionState(await profileWorksRequest(`${INTERACTIONS_PATH}/status?${query}`));
}

/** Whether the user has liked or collected the work; cached for lists. */
export const isWorkMarked = (interactionType: WorkInteractionType, targetId: string): Promise<boolean> =>
  getCachedQuery(
    `${WORKS_CACHE}${interactionType}:${targetId}`,
    async () =>
      (await getWorkInteractionStatus({ interactionType, targetType: 'profile_work', targetId })).active,
    { freshForMs: MARK_FRESH_MS, staleForMs: MARK_FRESH_MS },
  );

/** Sets the like or collection to `enabled`. Idempotent. */
export async function setWorkInteraction({
  enabled,
  ...interaction
}: WorkInteraction & { enabled: boolean }): Promise<WorkInteractionState> {
  // If the request rejects, the lines below don't run: nothing is invalidated and no listener
  // hears of a like.
  const reply = await profileWorksRequest(INTERACTIONS_PATH, {
    method: 'POST',
    body: { ...interactionQuery(interaction), enabled },
  });
  // Comes before the listeners, so that whatever they read again is asked for after the
  // invalidation.
  invalidateProfileWorks();
  const state = interactionState(reply);
  if (interaction.interactionType === 'like' && interaction.targetType === 'music_library') {
    // Takes the server's answer, not `enabled`: a reply with `active` true and `interaction_count`
    // 12 gives `isLiked` true and `count` 12.
    const like = { libraryId: interaction.targetId, isLiked: state.active, count: state.interactionCount };
    // Runs the listeners in turn before the caller gets its result. One that throws stops the rest
    // and rejects this call, although the server has already answered.
    for (const listener of songLikeListeners) listener(like);
  }
  return state;
}

/** An interaction with one of the user's works, for the inbox. */
export interface InteractionNotification {
  id: string;
  kind: string;
  targetType: string;
  targetId: string;
  targetTitle: string;
  body: string;
  createdAt: string;
  isUnread: boolean;
  /** As the server sends it. */
  actor: unknown;
  actionPath?: string;
  targetThumbnail?: string;
  targetWork?: JsonRecord;
  metadata: JsonRecord;
}

export interface InteractionPage {
  items: InteractionNotification[];
  /**
   * Counts the unread entries among `items`, not those beyond the requested limit.
   */
  unreadCount: number;
}

/**
 * An empty string stays as it is; null, numbers and objects become undefined.
 */
const textOrNothing = (value: unknown): string | undefined => (typeof value === 'string' ? value : undefined);

/** Entries after `lastReadAt` are unread; without a valid time, all of them are. */
function interactionNotification(entry: JsonRecord, lastReadAt?: string | null): InteractionNotification {
  const createdAt = asText(entry.created_at);
  return {
    id: String(entry.id ?? ''),
    kind: asText(entry.kind) || 'work_like',
    targetType: asText(entry.target_type) || 'work',
    targetId: String(entry.target_id ?? ''),
    targetTitle: asText(entry.target_title) || '作品',
    body: asText(entry.body),
    createdAt,
    isUnread: isAfterCursor(createdAt, lastReadAt),
    actor: entry.actor ?? undefined,
    actionPath: textOrNothing(entry.action_path),
    targetThumbnail: textOrNothing(entry.target_thumbnail),
    targetWork: isRecord(entry.target_work) ? entry.target_work : undefined,
    metadata: asRecord(entry.metadata),
  };
}

export async function listInteractionNotifications(
  limit = 50,
  lastReadAt?: string | null,
): Promise<InteractionPage> {
  // A limit of 0 asks for 1 entry, and 500 asks for 100.
  const asked = clamp(limit, 1, 100);
  const { data } = await profileWorksRequest(`/api/profile-works/interaction-notifications?limit=${asked}`);
  // A reply without a list gives an empty page with 0 unread, not an error.
  const entries = Array.isArray(data) ? data : [];
  const items = entries.map((entry) => interactionNotification(asRecord(entry), lastReadAt));
  return { items, unreadCount: items.filter((item) => item.isUnread).length };
}
