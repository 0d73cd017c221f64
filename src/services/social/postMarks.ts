import { backendClient } from '@/platform/backendClient';
import { fetchRowsByIds } from '@/services/api/allRows';
import { repeatIfCut } from '@/services/api/failures';
import { isStoredAlready } from '@/services/api/sendOnce';

type MarkTable = 'post_likes' | 'post_collections';

export interface PostInteractionStatus {
  likedIds: Set<string>;
  collectedIds: Set<string>;
}

async function fetchMarkedIds(table: MarkTable, userId: string, postIds: string[]): Promise<Set<string>> {
  const marks = await fetchRowsByIds(postIds, (group) =>
    backendClient.from(table).select('post_id').eq('user_id', userId).in('post_id', group),
  );
  return new Set(marks.map((row) => row.post_id));
}

/** Which of the posts the user has liked and collected. */
export async function fetchPostInteractionStatus(
  userId: string,
  postIds: string[],
): Promise<PostInteractionStatus> {
  const [likedIds, collectedIds] = await Promise.all([
    fetchMarkedIds('post_likes', userId, postIds),
    fetchMarkedIds('post_collections', userId, postIds),
  ]);
  return { likedIds, collectedIds };
}

async function toggleMark(
  table: MarkTable,
  postId: string,
  userId: string,
  isMarked: boolean,
): Promise<void> {
  const row = { post_id: postId, user_id: userId };
  try {
    await repeatIfCut(async () => {
      const marks = backendClient.from(table);
      await (isMarked ? marks.delete().match(row) : marks.insert(row)).throwOnError();
    });
  } catch (error) {
    // The post is marked already, by another device or by a tap whose answer was lost.
    if (!isStoredAlready(error)) throw error;
  }
}

/** `isLiked` is the state before the change. */
export const togglePostLike = (postId: string, userId: string, isLiked: boolean): Promise<void> =>
  toggleMark('post_likes', postId, userId, isLiked);

/** `isCollected` is the state before the change. */
export const togglePostCollection = (postId: string, userId: string, isCollected: boolean): Promise<void> =>
  toggleMark('post_collections', postId, userId, isCollected);
