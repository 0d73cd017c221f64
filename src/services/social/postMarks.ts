import { backendClient } from '@/platform/backendClient';
import { fetchIdsAmong } from '@/services/api/allRows';
import { repeatIfCut } from '@/services/api/failures';
import { isStoredAlready } from '@/services/api/sendOnce';

type MarkTable = 'post_likes' | 'post_collections';

export interface PostInteractionStatus {
  likedIds: Set<string>;
  collectedIds: Set<string>;
}

/** Which of the posts the user has liked and collected. */
export async function fetchPostInteractionStatus(
  userId: string,
  postIds: string[],
): Promise<PostInteractionStatus> {
  const owner = { user_id: userId };
  const [likedIds, collectedIds] = await Promise.all([
    fetchIdsAmong(postIds, 'post_likes', owner, 'post_id'),
    fetchIdsAmong(postIds, 'post_collections', owner, 'post_id'),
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
