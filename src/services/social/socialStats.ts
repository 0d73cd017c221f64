/*
 * Counts a profile's published posts and its follow relations in both directions. The three counts
 * run at the same time, and if one fails, the whole call rejects instead of returning partial
 * figures.
 */
import { anonBackendClient } from '@/platform/backendClient';

export interface SocialStats {
  posts_count: number;
  following_count: number;
  followers_count: number;
  /** Always 0, because it isn't counted. */
  likes_received: number;
}

async function countRows(table: string, filter: Record<string, string>): Promise<number> {
  // `head: true` asks for the exact count without transferring the rows.
  const { count } = await anonBackendClient
    .from(table)
    .select('id', { count: 'exact', head: true })
    .match(filter)
    .throwOnError();
  return count ?? 0;
}

/** A profile's public figures. */
export async function fetchSocialStats(profileId: string): Promise<SocialStats> {
  const [posts_count, following_count, followers_count] = await Promise.all([
    countRows('user_posts', { author_id: profileId, status: 'published' }),
    countRows('user_follows', { follower_id: profileId }),
    countRows('user_follows', { followee_id: profileId }),
  ]);
  return { posts_count, following_count, followers_count, likes_received: 0 };
}
