/*
 * Holds the lists behind the profile tabs and loads them: works as paged rows kept here, posts
 * through `useProfilePosts`. Works are fetched whatever tab is open, but only the promise of the
 * current tab's list reaches `useLatestLoad` and so decides about loading and failure. Marks edit
 * the same rows that paging extends.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation } from 'react-router';
import { useProfilePosts } from '@/features/profile/useProfilePosts';
import { useWorkMarks } from '@/features/profile/useWorkMarks';
import type { WorkAuthor } from '@/features/works/profileWorkToTrack';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { noRows, type PagedRows, withFirstPage, withNextPage } from '@/lib/state/pagedRows';
import { listUserProfileWorks, type ProfileWork } from '@/services/works/profileWorks';
import { useAuth } from '@/state/auth';

const PAGE_SIZE = 60;

/**
 * `as const` keeps the literal ids, which makes `UserTab` a union and not just `string`. The ids
 * also form text keys such as `tab_likes` and `empty_likes`.
 */
export const USER_TABS = ['works', 'likes', 'collections'] as const;
export type UserTab = (typeof USER_TABS)[number];
export type UserContent = ReturnType<typeof useUserContent>;

const FAILED_MARKS = { like: 'work like', collect: 'playlist collection' };

/** The lists of the tabs. The current one is loaded at every navigation; a failure leaves it as it was. */
export function useUserContent(userId: string, tab: UserTab, author: WorkAuthor) {
  const { t } = useTranslation('social');
  const viewerId = useAuth().profile?.id;
  const { key } = useLocation();
  const [works, setWorks] = useState<PagedRows<ProfileWork>>(noRows);
  const profilePosts = useProfilePosts(userId, tab === 'works' ? null : tab);
  const { posts, loadPosts, moreOf, marks: postMarks } = profilePosts;
  const marks = useWorkMarks({
    works: works.rows,
    getAuthor: () => author,
    updateWorks: (update) => setWorks((list) => ({ ...list, rows: update(list.rows) })),
    onFailure(type, error) {
      console.error(`[UserProfile] ${FAILED_MARKS[type]} failed:`, error);
      window.alert(t('alert_operation_failed'));
    },
  });

  async function loadWorks(signal: AbortSignal): Promise<void> {
    function showWorks(page: ProfileWork[]): void {
      // Both the direct answer and a background update come through here, and either is dropped
      // once the load is aborted.
      if (!signal.aborted) setWorks((list) => withFirstPage(list, page, PAGE_SIZE));
    }
    showWorks(await listUserProfileWorks(userId, PAGE_SIZE, { onBackgroundUpdate: showWorks }));
  }

  async function loadMoreWorks(): Promise<void> {
    // Read before the request and passed on with the page, so the merge knows which length the
    // page was asked for: 60 rows held means offset 60.
    const offset = works.rows.length;
    const page = await listUserProfileWorks(userId, PAGE_SIZE, { offset });
    setWorks((list) => withNextPage(list, page, PAGE_SIZE, offset));
  }

  const logFailure = logAndRethrow('[UserProfile] tab load error:');
  const { loading, error, reload } = useLatestLoad(`${viewerId}:${tab}:${key}`, (signal) => {
    const worksLoad = loadWorks(signal).catch(logFailure);
    // On this tab a failure of the works is the tab's failure. On the others it is logged and then
    // swallowed, as the rethrown error would otherwise be an unhandled rejection.
    if (tab === 'works') return worksLoad;
    // Every tab shows the number of works.
    worksLoad.catch(() => {});
    return loadPosts(tab, signal).catch(logFailure);
  });
  // A failure counts only while the current list is empty, so a failed refresh over rows already
  // shown offers no retry.
  const isEmpty = (tab === 'works' ? works.rows : posts[tab]).length === 0;

  return {
    works,
    loadMoreWorks,
    posts,
    moreOf,
    marks,
    loading,
    hasFailed: Boolean(error) && isEmpty,
    reload,
    postMarks,
  };
}
