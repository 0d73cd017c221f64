import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation } from 'react-router';
import { useProfilePosts } from '@/features/profile/useProfilePosts';
import { useWorkMarks } from '@/features/profile/useWorkMarks';
import { fetchMarkedWorkIds } from '@/features/works/markedWorks';
import type { WorkAuthor } from '@/features/works/profileWorkToTrack';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { listUserProfileWorks, type ProfileWork } from '@/services/works/profileWorks';
import { useAuth } from '@/state/auth';

export const USER_TABS = ['works', 'likes', 'collections'] as const;
export type UserTab = (typeof USER_TABS)[number];
export type UserContent = ReturnType<typeof useUserContent>;

const FAILED_MARKS = { like: 'work like', collect: 'playlist collection' };

/** The lists of the tabs. The current one is loaded at every navigation; a failure leaves it as it was. */
export function useUserContent(userId: string, tab: UserTab, author: WorkAuthor) {
  const { t } = useTranslation('social');
  const viewerId = useAuth().profile?.id;
  const { key } = useLocation();
  const [works, setWorks] = useState<ProfileWork[]>([]);
  const { posts, loadPosts, updatePosts } = useProfilePosts(userId);
  const marks = useWorkMarks({
    works,
    getAuthor: () => author,
    updateWorks: setWorks,
    onFailure(type, error) {
      console.error(`[UserProfile] ${FAILED_MARKS[type]} failed:`, error);
      window.alert(t('alert_operation_failed'));
    },
  });

  async function loadWorks(signal: AbortSignal): Promise<void> {
    function showWorks(list: ProfileWork[]): void {
      if (!signal.aborted) setWorks(list);
    }
    const [liked, collected] = await Promise.all([
      viewerId ? fetchMarkedWorkIds('like') : [],
      viewerId ? fetchMarkedWorkIds('collect') : [],
      listUserProfileWorks(userId, undefined, { onBackgroundUpdate: showWorks }).then(showWorks),
    ]);
    if (signal.aborted) return;
    marks.likes.replace(liked, marks.likes.marked);
    marks.collections.replace(collected, marks.collections.marked);
  }

  const logFailure = logAndRethrow('[UserProfile] tab load error:');
  const { loading, error, reload } = useLatestLoad(`${viewerId}:${tab}:${key}`, (signal) => {
    const worksLoad = loadWorks(signal).catch(logFailure);
    if (tab === 'works') return worksLoad;
    // Every tab shows the number of works.
    worksLoad.catch(() => {});
    return loadPosts(tab, signal).catch(logFailure);
  });
  const isEmpty = (tab === 'works' ? works : posts[tab]).length === 0;

  return { works, posts, marks, loading, hasFailed: Boolean(error) && isEmpty, reload, updatePosts };
}
