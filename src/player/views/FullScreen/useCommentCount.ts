/*
 * Loads the number of comments in a song's thread, and lets the comments page replace it without
 * another request.
 */
import { useCallback } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchThreadComments } from '@/services/social/commentThreads';

/**
 * Asks for a page of one comment, since only `totalCount` is used. A failure is logged and counts
 * as 0, which hides the number on the badge.
 */
async function countComments(threadKey: string): Promise<number> {
  try {
    return (await fetchThreadComments('song', threadKey, { page: 1, pageSize: 1 })).totalCount;
  } catch (error) {
    console.warn('[musicPlayerComments] load count failed:', error);
    return 0;
  }
}

export function useCommentCount(threadKey: string | null) {
  // The `!` relies on `useLatestLoad` not calling the loader while the key is null.
  const { data = 0, setData } = useLatestLoad(threadKey, () => countComments(threadKey!));
  const setCommentCount = useCallback((count: number) => setData(() => count), [setData]);
  return { commentCount: data, setCommentCount };
}
