/*
 * Shows the signed-in user's own page: a hero with counters, a carousel, a bar of tabs and, beside
 * them, the inbox screens and the dialog that manages one work. The chosen tab lives in the URL,
 * and together with the location key it decides what is loaded. Separate hooks hold the works,
 * posts, stats and inbox, and rendering picks the current tab's rows from them. The outer
 * component supplies the profile id and uses it as the React key, so a change of account remounts
 * the content and drops its component state.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useSearchParams } from 'react-router';
import { SoulArchiveFab } from '@/features/insight/SoulArchiveFab/SoulArchiveFab';
import { ProfilePosts } from '@/features/profile/ProfilePosts';
import { ProfileTabs } from '@/features/profile/ProfileTabs';
import { useProfilePosts } from '@/features/profile/useProfilePosts';
import { useSocialStats } from '@/features/profile/useSocialStats';
import { DiscoverCarousel } from '@/features/promotions/DiscoverCarousel';
import { useScrollMemory } from '@/features/works/useScrollMemory';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { localSwrEntry } from '@/lib/storage/localSwrEntry';
import { isRecord } from '@/lib/values';
import { loadFeatureTogglesCached } from '@/services/config/featureToggles/cache';
import { isFeatureEnabled } from '@/services/config/featureToggles/rules';
import { profileDisplayName } from '@/services/social/profileDisplay';
import type { SocialStats } from '@/services/social/socialStats';
import type { ProfileWork } from '@/services/works/profileWorks';
import { useAuth } from '@/state/auth';
import { InboxCards } from './inbox/InboxCards';
import { InboxScreens } from './inbox/InboxScreens';
import { useInbox } from './inbox/useInbox';
import { MyHero } from './MyHero';
import { MyPosts } from './MyPosts';
import { MyWorksTab } from './MyWorksTab';
import { BAR_TABS, type MyTab, parseTab } from './tabs';
import { isTabCached, isWorksTab, useMyWorks } from './useMyWorks';
import { useReloadOnReturn } from './useReloadOnReturn';
import { WorkManager } from './WorkManager';
import './My.css';

/**
 * One entry per profile id keeps the stats of different accounts apart. Stored data that isn't a
 * record is read as null.
 */
const statsCache = (profileId: string) =>
  localSwrEntry(`swr:social-stats:${profileId}`, (data) =>
    isRecord(data) ? (data as unknown as SocialStats) : null,
  );

function MyContent({ profileId }: { profileId: string }) {
  const { t } = useTranslation('my');
  const { user, profile } = useAuth();
  const { key: locationKey } = useLocation();
  const [query, setQuery] = useSearchParams();
  const tab = parseTab(query.get('tab'));
  const name = profileDisplayName(profile, user);

  // Null while no work is being managed. The copy held here is the fallback for when the work is
  // not among the loaded rows.
  const [managedWork, setManagedWork] = useState<ProfileWork | null>(null);
  const works = useMyWorks(profileId, { name, avatarUrl: profile?.avatar_url ?? null });
  // Null on the works and messages tabs, whose rows come from the other hooks, so the posts hook
  // is only ever asked for a kind of post.
  const postTab = isWorksTab(tab) || tab === 'messages' ? null : tab;
  const { posts, loadPosts, moreOf, marks, updatePosts } = useProfilePosts(profileId, postTab);
  const { stats, reload: reloadStats, addToCounter } = useSocialStats(profileId, statsCache(profileId));
  const { inbox, cards, unreadTotal } = useInbox(profileId, tab);

  // The side loads are started first and not awaited, so the tab's own list alone decides when
  // this load ends and whether it fails.
  async function loadTab(signal: AbortSignal): Promise<void> {
    works.loadBesides(tab, signal);
    try {
      if (isWorksTab(tab)) await works.loadList(tab, signal, { isVisible: true });
      else if (tab === 'messages') await inbox.loadInbox();
      else await loadPosts(tab, signal);
    } catch (error) {
      console.error('[My] Failed to load tab:', tab, error);
      // Thrown again so that the load counts as failed. If it were swallowed here, tabLoad.error
      // would stay unset and an empty tab would offer no retry.
      throw error;
    }
  }
  const lists = { ...posts, messages: cards };
  const rows = isWorksTab(tab) ? works.lists[tab].rows : lists[tab];
  const scroll = useScrollMemory(`${profileId}:${locationKey}`, rows);
  /** The inbox itself shows what it couldn't load. */
  const isEmpty = tab !== 'messages' && rows.length === 0;

  // The location key is part of the load key, so coming to the same tab by a new navigation loads
  // it again.
  const tabLoad = useLatestLoad(profileId ? `${tab}:${locationKey}` : null, loadTab);
  useReloadOnReturn(() => void Promise.all([tabLoad.reload(), reloadStats()]));

  function openInteractionTarget(work: ProfileWork): void {
    if (work.work_type === 'music') void works.playWork(work);
    else works.openWork(work);
  }

  // The order of the checks narrows the type of the tab: once works, messages and posts are ruled
  // out, the kinds left are those that ProfilePosts accepts.
  function tabContent() {
    const { startIndex } = scroll;
    if (isWorksTab(tab))
      return <MyWorksTab tab={tab} works={works} startIndex={startIndex} onManage={setManagedWork} />;
    if (tab === 'messages') return <InboxCards inbox={inbox} cards={cards} startIndex={startIndex} />;
    if (tab === 'posts')
      return (
        <MyPosts
          posts={posts.posts}
          startIndex={startIndex}
          marks={marks}
          onUpdate={updatePosts}
          loadMore={moreOf('posts')}
        />
      );
    return (
      <ProfilePosts
        kind={tab}
        posts={posts[tab]}
        startIndex={startIndex}
        emptyText={t(`empty_${tab}`)}
        loadMore={moreOf(tab)}
        marks={marks}
      />
    );
  }

  // The bar shows loading or a retry only while there are no rows, so a failed reload leaves older
  // rows in view. On the messages tab isEmpty is false, hence neither appears there. Selecting
  // works clears the query instead of naming the tab, and replacing the history entry keeps tab
  // changes out of the back button's way.
  return (
    <div ref={scroll.list} className="my-content" onScroll={scroll.save}>
      <MyHero name={name} works={works.lists.works} stats={stats} onOpenContacts={inbox.openContacts} />
      <DiscoverCarousel journeyEnabled className="my-carousel" />
      <ProfileTabs<MyTab>
        tabs={BAR_TABS.map(({ id, textKey }) => ({
          id,
          label: t(textKey),
          ...(id === 'messages' && { badge: unreadTotal, badgeLabel: t('messages_unread') }),
        }))}
        active={tab}
        loading={tabLoad.loading && isEmpty && !isTabCached(tab)}
        onRetry={tabLoad.error && isEmpty ? tabLoad.reload : undefined}
        onSelect={(id) => setQuery(id === 'works' ? {} : { tab: id }, { replace: true })}
      >
        {tabContent()}
      </ProfileTabs>
      <InboxScreens
        inbox={inbox}
        onOpenWork={openInteractionTarget}
        onFollowed={() => addToCounter('following_count', 1)}
      />
      {works.playlistSheet}
      {managedWork && (
        <WorkManager
          work={works.lists.works.rows.find(({ id }) => id === managedWork.id) ?? managedWork}
          onUpdateWorks={(update) => {
            // The same update runs on the list and then on the open work alone. A save maps [open]
            // to its newest version; a removal filters it to [], whose first entry is undefined,
            // so the state becomes null and the dialog goes away.
            works.updateList('works', update);
            // An earlier save may be answered when its dialog has been opened again.
            setManagedWork((open) => (open && update([open])[0]) ?? null);
          }}
          onClose={() => setManagedWork(null)}
        />
      )}
    </div>
  );
}

export default function My() {
  const profileId = useAuth().profile?.id ?? '';
  // The toggles count as an empty list until they are read, so the content doesn't wait for them.
  const { data: toggles = [] } = useLatestLoad('toggles', loadFeatureTogglesCached);
  return (
    <main className="my-page">
      <MyContent key={profileId} profileId={profileId} />
      {isFeatureEnabled(toggles, 'app_my_fab') && <SoulArchiveFab />}
    </main>
  );
}
