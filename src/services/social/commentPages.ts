import { COMMENTS_PAGE_SIZE, fetchThreadComments, type ThreadCommentPage } from './commentThreads';

/** Comment pages are cached for a minute, so that paging back and forth makes no further requests. */
const KEPT_MS = 60_000;
const pages = new Map<string, { expiresAt: number; data: ThreadCommentPage }>();

const commentPageCacheKey = (threadType: string, threadKey: string, page: number): string =>
  [threadType, threadKey, page].join(':');

export async function loadCommentPage(
  threadType: string,
  threadKey: string,
  page: number,
): Promise<ThreadCommentPage> {
  const key = commentPageCacheKey(threadType, threadKey, page);
  const kept = pages.get(key);
  if (kept && Date.now() < kept.expiresAt) return kept.data;
  const data = await fetchThreadComments(threadType, threadKey, { page, pageSize: COMMENTS_PAGE_SIZE });
  pages.set(key, { expiresAt: Date.now() + KEPT_MS, data });
  return data;
}

/** Called when the thread has changed. */
export function clearCommentPageCache(threadType: string, threadKey: string): void {
  const prefix = `${threadType}:${threadKey}:`;
  for (const key of pages.keys()) if (key.startsWith(prefix)) pages.delete(key);
}
