import { randomUuid } from '@/lib/crypto/randomUuid';
import { isRecord, type JsonRecord } from '@/lib/values';
import { backendClient } from '@/platform/backendClient';
import { fetchIdsAmong, fetchRowsByIds } from '@/services/api/allRows';
import { fetchApiJson } from '@/services/api/bffFetch';
import { insertOnce, isStoredAlready } from '@/services/api/sendOnce';
import { commentTree } from './commentTree';
import { fetchPublicProfilesByIds, type PublicProfile } from './publicProfiles';

/** The subject of a thread: a song, a published work or a module of the discover page. */
export interface CommentThreadRef {
  threadType: string;
  threadKey: string;
}

/** A row of `comment_threads`; the server keeps its counts. */
export interface CommentThread {
  id: string;
  thread_type: string;
  thread_key: string;
  title: string | null;
  status: string;
  comment_count: number | null;
  root_comment_count: number | null;
  last_commented_at: string | null;
}

interface CommentRow {
  id: string;
  thread_id: string;
  author_id: string;
  /** Null for a root comment; replies stay one level deep. */
  parent_id: string | null;
  body: string;
  likes_count: number | null;
  created_at: string;
}

export interface ThreadComment extends CommentRow {
  author: PublicProfile | null;
  /** The published replies of a root comment, oldest first. */
  replies?: ThreadComment[];
}

export interface ThreadCommentPage {
  thread: CommentThread | null;
  comments: ThreadComment[];
  page: number;
  pageSize: number;
  totalRootCount: number;
  totalCount: number;
}

/** Root comments on a page. */
export const COMMENTS_PAGE_SIZE = 10;

const THREAD_COLUMNS =
  'id, thread_type, thread_key, title, status, comment_count, root_comment_count, last_commented_at';
const COMMENT_COLUMNS = 'id, thread_id, author_id, parent_id, body, likes_count, created_at';

async function findCommentThread(threadType: string, threadKey: string): Promise<CommentThread | null> {
  const { data } = await backendClient
    .from('comment_threads')
    .select(THREAD_COLUMNS)
    .eq('thread_type', threadType)
    .eq('thread_key', threadKey)
    .limit(1)
    .maybeSingle()
    .throwOnError();
  return data;
}

/** Returns the thread. The server creates it if nobody has commented there yet. */
export async function ensureCommentThread(
  threadType: string,
  threadKey: string,
  { title, metadata = {} }: { title?: string | null; metadata?: JsonRecord } = {},
): Promise<CommentThread> {
  const json = { thread_type: threadType, thread_key: threadKey, title: title || null, metadata };
  const { thread } = await fetchApiJson('/api/comment-threads/ensure', { json });
  if (!isRecord(thread)) throw new Error('评论线程创建失败');
  return thread as unknown as CommentThread;
}

/** A page of root comments, oldest first, with their replies and everybody's profiles. */
export async function fetchThreadComments(
  threadType: string,
  threadKey: string,
  options: { page?: number; pageSize?: number } = {},
): Promise<ThreadCommentPage> {
  const page = Math.max(1, options.page || 1);
  const pageSize = Math.max(1, options.pageSize || COMMENTS_PAGE_SIZE);
  const thread = await findCommentThread(threadType, threadKey);
  if (!thread) return { thread, comments: [], page, pageSize, totalRootCount: 0, totalCount: 0 };

  const { data, count } = await publishedComments(thread.id, 'exact')
    .is('parent_id', null)
    .range((page - 1) * pageSize, page * pageSize - 1)
    .throwOnError();
  const roots: CommentRow[] = data;
  return {
    thread,
    comments: roots.length > 0 ? await withReplies(thread.id, roots) : [],
    page,
    pageSize,
    totalRootCount: count ?? thread.root_comment_count ?? roots.length,
    totalCount: thread.comment_count ?? roots.length,
  };
}

const publishedComments = (threadId: string, count?: 'exact') =>
  backendClient
    .from('thread_comments')
    .select(COMMENT_COLUMNS, { count })
    .eq('thread_id', threadId)
    .eq('status', 'published')
    .order('created_at', { ascending: true })
    .order('id');

async function withReplies(threadId: string, roots: CommentRow[]): Promise<ThreadComment[]> {
  const rootIds = roots.map((root) => root.id);
  const replyRows: CommentRow[] = await fetchRowsByIds(rootIds, (group) =>
    publishedComments(threadId).in('parent_id', group),
  );
  return commentTree(roots, replyRows);
}

/** A comment that is sent again with the same `id` is stored only once. */
export async function postThreadComment(
  threadType: string,
  threadKey: string,
  authorId: string,
  text: string,
  parentId?: string | null,
  id = randomUuid(),
): Promise<ThreadComment> {
  const thread = await findCommentThread(threadType, threadKey);
  if (!thread) throw new Error(`Comment thread not found: ${threadType}:${threadKey}`);
  const comments = () => backendClient.from('thread_comments');
  const comment: CommentRow = await insertOnce(
    comments()
      .insert({
        id,
        thread_id: thread.id,
        author_id: authorId,
        body: text.trim(),
        parent_id: parentId || null,
      })
      .select(COMMENT_COLUMNS)
      .single()
      .throwOnError(),
    () => comments().select(COMMENT_COLUMNS).eq('id', id).single().throwOnError(),
  );
  // The comment is stored: if this lookup fails, the user must not be asked to write it again.
  const authors = await fetchPublicProfilesByIds([comment.author_id]).catch(() => null);
  return { ...comment, author: authors?.get(comment.author_id) ?? null };
}

/** Those of the comments that the profile has liked. */
export const fetchLikedCommentIds = (
  profileId: string,
  commentIds: readonly string[],
): Promise<Set<string>> =>
  fetchIdsAmong(commentIds, 'thread_comment_likes', { user_id: profileId }, 'comment_id');

export async function toggleCommentLike(
  commentId: string,
  profileId: string,
  isLiked: boolean,
): Promise<void> {
  const likes = backendClient.from('thread_comment_likes');
  const like = { comment_id: commentId, user_id: profileId };
  try {
    await (isLiked ? likes.delete().match(like) : likes.insert(like)).throwOnError();
  } catch (error) {
    // Liked already: on another device, or by a tap whose answer was lost.
    if (!isStoredAlready(error)) throw error;
  }
}

/** The ids of the roots and of their replies, in the order of the page. */
export const collectCommentIds = (roots: readonly { id: string; replies?: { id: string }[] }[]): string[] =>
  roots.flatMap((root) => [root.id, ...(root.replies ?? []).map((reply) => reply.id)]);
