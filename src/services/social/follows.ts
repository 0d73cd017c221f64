/*
 * Creates and removes follows through the app's HTTP API, while the follow relations are read from
 * the `user_follows` table. Both writes go through one request helper, and the mutual lookup
 * builds on the one-way lookup. A refused write rejects the promise, so a caller that gets past
 * the `await` knows that it was accepted.
 */
import { fetchIdsAmong } from '@/services/api/allRows';
import { bffFetch } from '@/services/api/bffFetch';
import { repeatIfCut } from '@/services/api/failures';
import { errorFromReply } from '@/services/api/replies';

const requestFollow = (method: 'POST' | 'DELETE', userId: string): Promise<Response> =>
  repeatIfCut(() => bffFetch(`/api/social/follows/${encodeURIComponent(userId)}`, { method }));

export async function followUser(userId: string): Promise<void> {
  const reply = await requestFollow('POST', userId);
  if (!reply.ok) throw await errorFromReply(reply, 'Failed to follow user');
}

export async function unfollowUser(userId: string): Promise<void> {
  const reply = await requestFollow('DELETE', userId);
  if (!reply.ok) throw new Error('Failed to unfollow user');
}

/** Those of the people whom the profile follows. */
export const fetchFollowedAmong = (profileId: string, people: string[]): Promise<Set<string>> =>
  fetchIdsAmong(people, 'user_follows', { follower_id: profileId }, 'followee_id');

/** Those of the people whom the profile follows and who follow it back. */
export async function fetchMutualAmong(profileId: string, people: string[]): Promise<Set<string>> {
  const [followed, followers] = await Promise.all([
    fetchFollowedAmong(profileId, people),
    fetchIdsAmong(people, 'user_follows', { followee_id: profileId }, 'follower_id'),
  ]);
  // Intersects the two directions: followed {a, b} and followers {b, c} give {b}.
  return new Set([...followers].filter((id) => followed.has(id)));
}
