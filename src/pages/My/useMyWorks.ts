import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useWorkMarks } from '@/features/profile/useWorkMarks';
import { useWorkOpener } from '@/features/profile/useWorkOpener';
import { defaultWorkAuthor, profileWorkToTrack, type WorkAuthor } from '@/features/works/profileWorkToTrack';
import { prefetchProfileWorkThumbnails } from '@/features/works/workImages';
import { useLatest } from '@/lib/react/useLatest';
import { noRows, type PagedRows, withFirstPage, withNextPage } from '@/lib/state/pagedRows';
import {
  listInteractionWorks,
  listMyProfileWorks,
  onWorkChange,
  type ProfileWork,
  peekInteractionWorks,
  peekMyProfileWorks,
  type WorkListOptions,
} from '@/services/works/profileWorks';
import { useMusicPlayerControls } from '@/state/playerControls';
import { useVisitState } from '@/state/visitState';
import type { MyTab } from './tabs';

const PAGE_SIZE = 60;

const SOURCES = {
  works: {
    peek: () => peekMyProfileWorks(PAGE_SIZE),
    fetch: (options: WorkListOptions) => listMyProfileWorks(PAGE_SIZE, options),
  },
  likedWorks: {
    peek: () => peekInteractionWorks('like', PAGE_SIZE),
    fetch: (options: WorkListOptions) => listInteractionWorks('like', PAGE_SIZE, options),
  },
  collectedWorks: {
    peek: () => peekInteractionWorks('collect', PAGE_SIZE),
    fetch: (options: WorkListOptions) => listInteractionWorks('collect', PAGE_SIZE, options),
  },
};

const FAILED_MARKS = { like: 'work like', collect: 'playlist collection' };

export type WorksTab = keyof typeof SOURCES;
export type MyWorks = ReturnType<typeof useMyWorks>;

export const isWorksTab = (tab: MyTab): tab is WorksTab => tab in SOURCES;

export const isTabCached = (tab: MyTab): boolean => isWorksTab(tab) && SOURCES[tab].peek() !== undefined;

type WorkList = PagedRows<ProfileWork>;

function cachedList(tab: WorksTab): WorkList {
  const page = SOURCES[tab].peek();
  return page ? withFirstPage(noRows(), page, PAGE_SIZE) : noRows();
}

/** The user's own, liked and collected works, and what can be done with them. */
export function useMyWorks(profileId: string, self: WorkAuthor) {
  const { t } = useTranslation('my');
  const { play, requestFullscreenLyrics } = useMusicPlayerControls();
  const [lists, setLists] = useVisitState('my-works', () => ({
    works: cachedList('works'),
    likedWorks: cachedList('likedWorks'),
    collectedWorks: cachedList('collectedWorks'),
  }));

  const changeList = (tab: WorksTab, change: (list: WorkList) => WorkList) =>
    setLists((shown) => ({ ...shown, [tab]: change(shown[tab]) }));
  const updateList = (tab: WorksTab, update: (works: ProfileWork[]) => ProfileWork[]) =>
    changeList(tab, (list) => ({ ...list, rows: update(list.rows) }));
  const showChange = useLatest((changed: ProfileWork) =>
    updateList('works', (works) => works.map((work) => (work.id === changed.id ? changed : work))),
  );
  // The player over the page edits introductions, too.
  useEffect(() => onWorkChange((work) => showChange.current(work)), [showChange]);

  function workAuthor(work: ProfileWork): WorkAuthor {
    if (work.owner_id !== profileId) return defaultWorkAuthor(work);
    return {
      name: work.owner_profile?.display_name || self.name,
      avatarUrl: work.owner_profile?.avatar_url || self.avatarUrl,
    };
  }

  const marks = useWorkMarks({
    works: lists.works.rows,
    getAuthor: workAuthor,
    updateWorks: (update) => updateList('works', update),
    onFailure(type, error) {
      console.error(`[My] Failed to toggle ${FAILED_MARKS[type]}:`, error);
      window.alert(t('action_failed'));
    },
  });

  const { openWork, playlistSheet } = useWorkOpener(workAuthor, (playlist, isFavorite) => {
    marks.collections.mark(playlist.id, isFavorite);
    updateList('collectedWorks', (works) => {
      const others = works.filter(({ id }) => id !== playlist.id);
      return isFavorite ? [playlist, ...others] : others;
    });
  });

  async function loadList(tab: WorksTab, signal: AbortSignal, { isVisible = false } = {}): Promise<void> {
    function show(works: ProfileWork[]): void {
      if (signal.aborted) return;
      changeList(tab, (list) => withFirstPage(list, works, PAGE_SIZE));
      if (isVisible) void prefetchProfileWorkThumbnails(works);
    }
    // Another device may have changed them.
    show(await SOURCES[tab].fetch({ freshForMs: 0, onBackgroundUpdate: show }));
  }

  async function loadMore(tab: WorksTab): Promise<void> {
    const offset = lists[tab].rows.length;
    const page = await SOURCES[tab].fetch({ offset });
    changeList(tab, (list) => withNextPage(list, page, PAGE_SIZE, offset));
  }

  /** The works tab prepares the two beside it; every other tab shows the number of own works. */
  function loadBesides(tab: MyTab, signal: AbortSignal): void {
    const needed: WorksTab[] = tab === 'works' ? ['likedWorks', 'collectedWorks'] : ['works'];
    Promise.all(needed.map((list) => loadList(list, signal))).catch((error) =>
      console.error('[My] Failed to load work interactions:', error),
    );
  }

  async function playWork(work: ProfileWork): Promise<void> {
    const track = profileWorkToTrack(work, workAuthor(work));
    if (!track) return;
    try {
      await play(track);
      requestFullscreenLyrics();
    } catch (error) {
      console.error('[My] Failed to play profile work:', error);
    }
  }

  return {
    lists,
    marks,
    playlistSheet,
    loadList,
    loadMore,
    loadBesides,
    updateList,
    workAuthor,
    playWork,
    openWork,
  };
}
