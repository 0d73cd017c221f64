/*
 * Builds the two notification lists of the inbox, new followers and interactions with works, and
 * marks what is newer than the read cursor of each. Followers are joined with their profiles.
 * Interactions come from two sources: a feed from the server, and comments found by mapping works
 * to threads, threads to rows and rows back to works. The two are then merged by id and time. A
 * database query that fails rejects the whole call, so a partial list isn't taken for a complete
 * one.
 */
import { clamp } from '@/lib/numbers';
import { trimmedText } from '@/lib/values';
import { backendClient } from '@/platform/backendClient';
import { fetchFollowedAmong } from '@/services/social/follows';
import {
  attachAuthors,
  fetchPublicProfilesByIds,
  type PublicProfile,
} from '@/services/social/publicProfiles';
import { listMyProfileWorks, type ProfileWork } from '@/services/works/profileWorks';
import {
  type InteractionNotification,
  type InteractionPage,
  listInteractionNotifications,
} from '@/services/works/workInteractions';
import { fetchMessageReadCursor, isAfterCursor } from './readCursors';

export interface FollowerNotification {
  id: string;
  follower_id: string;
  created_at: string;
  follower: PublicProfile;
  /** The profile follows this follower back. */
  isFollowing: boolean;
  isUnread: boolean;
}

export async function fetchFollowerNotifications(
  profileId: string,
  limit = 100,
): Promise<{ items: FollowerNotification[]; unreadCount: number }> {
  // The cursor doesn't depend on the follows, so both load at once; the profiles need the ids and
  // have to wait.
  const [{ data: follows }, cursor] = await Promise.all([
    backendClient
      .from('user_follows')
      .select('id, follower_id, created_at')
      .eq('followee_id', profileId)
      .order('created_at', { ascending: false })
      .limit(clamp(limit, 1, 200))
      .throwOnError(),
    fetchMessageReadCursor(profileId, 'follow'),
  ]);
  const followerIds: string[] = follows.map((follow) => follow.follower_id);
  const [profiles, followed] = await Promise.all([
    fetchPublicProfilesByIds(followerIds),
    fetchFollowedAmong(profileId, followerIds),
  ]);
  // Followers without a public profile are dropped here. The unread count is taken from what
  // remains, so it covers only the items returned, not follows beyond the limit.
  const items = attachAuthors(follows, profiles, 'follower_id', 'follower').flatMap(
    ({ id, follower_id, created_at, follower }) =>
      follower
        ? {
            id: String(id),
            follower_id: String(follower_id),
            created_at: String(created_at),
            follower,
            isFollowing: followed.has(follower_id),
            isUnread: isAfterCursor(created_at, cursor),
          }
        : [],
  );
  return { items, unreadCount: items.filter((item) => item.isUnread).length };
}

/**
 * Type and key together identify a thread; the work is carried along so that a comment can be
 * linked back to it.
 */
export interface WorkThread {
  threadType: string;
  threadKey: string;
  work: ProfileWork;
}

/** The comment thread that belongs to a work, or null for a work without one. */
export function commentThreadOfWork(work: ProfileWork): WorkThread | null {
  const { comment_thread_type, thread_type, comment_thread_key, thread_key } = work.metadata ?? {};
  // Type and key fall back separately, so a comment_thread_type may be paired with a thread_key.
  // Unless both are found, the kind of work decides.
  const threadType = trimmedText(comment_thread_type) ?? trimmedText(thread_type);
  const threadKey = trimmedText(comment_thread_key) ?? trimmedText(thread_key);
  if (threadType && threadKey) return { threadType, threadKey, work };
  if (work.work_type === 'music' && work.source_id) {
    return { threadType: 'song', threadKey: work.source_id, work };
  }
  // An image's thread is keyed by the work's own id, a song's by its source_id.
  if (work.work_type === 'image' && work.id) return { threadType: 'profile_work', threadKey: work.id, work };
  return null;
}

export function workThumbnailUrl(work: ProfileWork): string | undefined {
  const { thumb_url, cover_thumb_url, thumbnail_url } = work.metadata ?? {};
  // Only null and undefined move on to the next candidate. An empty text stops the search, and the
  // result is then undefined.
  const url = thumb_url ?? cover_thumb_url ?? thumbnail_url ?? work.cover_url;
  return typeof url === 'string' && url.trim() ? url : undefined;
}

/** What people did with the profile's works: likes and collections from the feed, comments from their threads. */
export async function fetchInteractionMessages(
  profileId: string,
  { limit = 50, works }: { limit?: number; works?: ProfileWork[] } = {},
): Promise<InteractionPage> {
  const count = clamp(limit, 1, 100);
  // Callers that already have the works can pass them and save a request. The cursor has to be
  // known before the next step, as both sources use it to tell what is unread.
  const [ownWorks, cursor] = await Promise.all([
    works ?? listMyProfileWorks(),
    fetchMessageReadCursor(profileId, 'interaction'),
  ]);
  const [feed, comments] = await Promise.all([
    listInteractionNotifications(count, cursor),
    fetchCommentNotifications(profileId, ownWorks, count, cursor),
  ]);
  return mergeInteractions(feed, comments, count);
}

function mergeInteractions(
  feed: InteractionPage,
  comments: InteractionNotification[],
  count: number,
): InteractionPage {
  const feedItems = feed.items.map((item) => ({ ...item, actor: oneActor(item.actor) }));
  // Without comments the feed's own unread total is passed on; otherwise the total is counted anew
  // from the merged items.
  if (comments.length === 0) return { items: feedItems, unreadCount: feed.unreadCount };
  // The feed may contain the same comments.
  const known = new Set(comments.map((comment) => comment.id));
  // For an id in both sources the thread's version stays, and the feed's is dropped.
  const merged = [...comments, ...feedItems.filter((item) => !known.has(item.id))];
  // An unreadable date would give NaN and upset the sorting; as 0 it goes to the end.
  const momentOf = (item: InteractionNotification) => Date.parse(item.createdAt) || 0;
  merged.sort((a, b) => momentOf(b) - momentOf(a));
  // Counted before the cut: with two unread items and a count of 1, one item is returned and the
  // total is 2.
  return { items: merged.slice(0, count), unreadCount: merged.filter((item) => item.isUnread).length };
}

/**
 * The feed's actor may be an object or an array around it; an empty array gives null.
 */
const oneActor = (actor: unknown): unknown => (Array.isArray(actor) ? actor[0] : actor) ?? null;

/** The newest comments of others on the works. */
async function fetchCommentNotifications(
  profileId: string,
  works: readonly ProfileWork[],
  count: number,
  cursor: string | null,
): Promise<InteractionNotification[]> {
  // Keyed by type and key, so works that share a thread lead to one entry, and the last of them is
  // the one its comments point to.
  const byThread = new Map<string, WorkThread>();
  for (const work of works) {
    const thread = commentThreadOfWork(work);
    if (thread) byThread.set(`${thread.threadType}\n${thread.threadKey}`, thread);
  }
  if (byThread.size === 0) return [];

  const wanted = [...byThread.values()];
  // The two filters are independent and can match too much: for song/a and circle/b they also let
  // song/b through. The lookup by the exact pair below removes such rows.
  const { data: threads } = await backendClient
    .from('comment_threads')
    .select('id, thread_type, thread_key, title')
    .in('thread_type', [...new Set(wanted.map((thread) => thread.threadType))])
    .in('thread_key', [...new Set(wanted.map((thread) => thread.threadKey))])
    .throwOnError();
  const byId = new Map(
    threads.flatMap((row) => {
      const thread = byThread.get(`${row.thread_type}\n${row.thread_key}`);
      return thread ? [[row.id as string, thread] as const] : [];
    }),
  );
  if (byId.size === 0) return [];

  // The limit applies to all threads together, so one busy thread can fill the whole list.
  const { data: comments } = await backendClient
    .from('thread_comments')
    .select('id, thread_id, author_id, parent_id, body, created_at')
    .in('thread_id', [...byId.keys()])
    .eq('status', 'published')
    .neq('author_id', profileId)
    .order('created_at', { ascending: false })
    .limit(count)
    .throwOnError();
  const authors = await fetchPublicProfilesByIds(comments.map((comment) => comment.author_id));

  return comments.map((comment) => {
    // Can't be missing, because the query asked only for threads whose ids are in the map.
    const { threadType, threadKey, work } = byId.get(comment.thread_id)!;
    return {
      id: comment.id,
      kind: 'work_comment',
      targetType: work.work_type,
      targetId: work.id,
      targetTitle: work.title || 'VESARO Work',
      body: comment.body,
      createdAt: comment.created_at,
      isUnread: isAfterCursor(comment.created_at, cursor),
      actor: authors.get(comment.author_id) ?? null,
      actionPath: work.work_type === 'image' ? `/image-work/${encodeURIComponent(work.id)}` : undefined,
      targetThumbnail: workThumbnailUrl(work),
      targetWork: { ...work },
      metadata: { threadType, threadKey, parentId: comment.parent_id ?? null, sourceId: work.source_id },
    };
  });
}
