/*
 * Holds a profile's liked and collected posts in one state, loads them one tab at a time and
 * applies changes to both.
 */
import { useState } from 'react';
import type { UpdatePosts } from '@/features/feed/usePostMarks';
import { fetchCollectedPosts, fetchLikedPosts, type UserPost } from '@/services/social/posts';

export type PostTab = 'likes' | 'collections';

/** The liked and the collected posts of a profile. A post may stand in both lists. */
export function useMarkedPostLists(profileId: string) {
  const [posts, setPosts] = useState<Record<PostTab, UserPost[]>>({ likes: [], collections: [] });

  async function loadPosts(tab: PostTab, signal: AbortSignal): Promise<void> {
    const list = await (tab === 'likes' ? fetchLikedPosts : fetchCollectedPosts)(profileId);
    // The fetch itself doesn't get the signal, so a late answer is dropped here. Spreading the
    // current lists keeps the other tab's posts when two loads overlap.
    if (!signal.aborted) setPosts((lists) => ({ ...lists, [tab]: list }));
  }

  const updatePosts: UpdatePosts = (update) =>
    setPosts(({ likes, collections }) => ({ likes: update(likes), collections: update(collections) }));

  return { posts, loadPosts, updatePosts };
}
