import { randomUuid } from '@/lib/crypto/randomUuid';
import { backendClient } from '@/platform/backendClient';
import { fetchAllRows, fetchIdsAmong, fetchRowsByIds } from '@/services/api/allRows';
import { repeatIfCut } from '@/services/api/failures';
import { insertOnce, isStoredAlready } from '@/services/api/sendOnce';
import { commentTree } from './commentTree';
import { fetchPublicProfilesByIds, type PublicProfile } from './publicProfiles';

interface PostCommentRow {
  id: string;
  post_id: string;
  author_id: string;
  /** Always a root comment: a reply to a reply gets the same parent. */
  parent_id: string | null;
  body: string;
  likes_count: number;
  created_at: string;
}

export interface PostComment extends PostCommentRow {
  author: PublicProfile | null;
  /** Only on root comments, oldest first. */
  replies?: PostComment[];
}

const COLUMNS = 'id, post_id, author_id, parent_id, body, likes_count, created_at';

// Read as the user: the comments of a circle-only or private post are hidden from everybody else.
const oldestFirst = () =>
  backendClient.from('post_comments').select<string, PostCommentRow>(COLUMNS).order('created_at').order('id');

/** All root comments with their replies. */
export async function fetchPostComments(postId: string): Promise<PostComment[]> {
  const roots = await fetchAllRows(() => oldestFirst().eq('post_id', postId).is('parent_id', null));
  const rootIds = roots.map((root) => root.id);
  const replyRows = await fetchRowsByIds(rootIds, (group) => oldestFirst().in('parent_id', group));
  return commentTree(roots, replyRows);
}

/** A comment that is sent again with the same `id` is stored only once. */
export async function createPostComment(
  postId: string,
  authorId: string,
  body: string,
  parentId?: string,
  id = randomUuid(),
): Promise<PostComment> {
  const comments = () => backendClient.from('post_comments');
  const data = await insertOnce(
    comments()
      .insert({ id, post_id: postId, author_id: authorId, body: body.trim(), parent_id: parentId ?? null })
      .select<string, PostCommentRow>(COLUMNS)
      .single()
      .throwOnError(),
    () => comments().select<string, PostCommentRow>(COLUMNS).eq('id', id).single().throwOnError(),
  );
  // The comment is stored: if this lookup fails, the user must not be asked to write it again.
  const profiles = await fetchPublicProfilesByIds([authorId]).catch(() => null);
  return { ...data, author: profiles?.get(authorId) ?? null };
}

/** Likes whose request got no answer. If the next tap finds such a like stored, it must not remove it. */
const unanswered = new Set<string>();

/** `isLiked` is the state before the change. A like that turns out to exist already is removed instead. */
export async function togglePostCommentLike(
  commentId: string,
  userId: string,
  isLiked: boolean,
): Promise<void> {
  const row = { comment_id: commentId, user_id: userId };
  const remove = () => backendClient.from('comment_likes').delete().match(row);
  if (isLiked) {
    await repeatIfCut(async () => remove().throwOnError());
    return;
  }
  const key = `${commentId}:${userId}`;
  await repeatIfCut(async () => {
    const { error } = await backendClient.from('comment_likes').insert(row);
    if (isStoredAlready(error)) {
      if (!unanswered.has(key)) await remove();
    } else if (error) {
      unanswered.add(key);
      throw error;
    }
    unanswered.delete(key);
  });
}

/** Which of the comments the user has liked. A failed read counts as none. */
export const fetchCommentLikeStatus = (userId: string, commentIds: string[]): Promise<Set<string>> =>
  fetchIdsAmong(commentIds, 'comment_likes', { user_id: userId }, 'comment_id').catch((error) => {
    console.error('[fetchCommentLikeStatus] error:', error);
    return new Set();
  });
