import { useState } from 'react';
import type { UpdatePosts } from '@/features/feed/usePostMarks';
import { fetchCollectedPosts, fetchLikedPosts, fetchOwnPosts, type UserPost } from '@/services/social/posts';

const SOURCES = { posts: fetchOwnPosts, likes: fetchLikedPosts, collections: fetchCollectedPosts };

export type PostTab = keyof typeof SOURCES;

/** The posts that a user has written, liked and collected. A post may be in several of these lists. */
export function useProfilePosts(profileId: string) {
  const [posts, setPosts] = useState<Record<PostTab, UserPost[]>>({ posts: [], likes: [], collections: [] });

  async function loadPosts(tab: PostTab, signal: AbortSignal): Promise<void> {
    const list = await SOURCES[tab](profileId);
    if (!signal.aborted) setPosts((lists) => ({ ...lists, [tab]: list }));
  }

  const updatePosts: UpdatePosts = (update) =>
    setPosts(({ posts, likes, collections }) => ({
      posts: update(posts),
      likes: update(likes),
      collections: update(collections),
    }));

  return { posts, loadPosts, updatePosts };
}
