/*
 * Renders one tab's works as a grid and connects the cards to playback, navigation, marks and a
 * playlist sheet. The works from useInspirationFeed go to scroll memory, marks and grid alike, and
 * new like counts return to the same feed through setLikeCount. A playlist opens as a sheet over
 * the list, while other works navigate to their detail page.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { PlaylistWorkSheet } from '@/features/works/PlaylistWorkSheet';
import { profileWorkToTrack, type WorkAuthor } from '@/features/works/profileWorkToTrack';
import { useScrollMemory } from '@/features/works/useScrollMemory';
import { WorksGrid } from '@/features/works/WorksGrid';
import { userPath, workDetailPath, workOwnerId, workRouteState } from '@/features/works/workRoutes';
import type { ProfileWork } from '@/services/works/profileWorks';
import { useMusicPlayerControls } from '@/state/playerControls';
import { gridLabels } from './gridLabels';
import type { InspirationTab } from './tabs';
import { useFeedMarks } from './useFeedMarks';
import { useInspirationFeed } from './useInspirationFeed';

export function InspirationFeed({ tab, userKey }: { tab: InspirationTab; userKey: string }) {
  const { t } = useTranslation('creativeInspiration');
  const navigate = useNavigate();
  const { play, track, playing, requestFullscreenLyrics } = useMusicPlayerControls();
  const [openPlaylist, setOpenPlaylist] = useState<ProfileWork | null>(null);
  const { works, loading, failed, reload, setLikeCount } = useInspirationFeed(tab);
  // User and tab together form the key, so each tab keeps its own scroll position for each user.
  const scroll = useScrollMemory(`${userKey}:${tab.key}`, works);

  // An empty name or avatar URL counts as missing, just like an absent owner. Grid, player and
  // detail route share this function, so they show the same author.
  const getAuthor = ({ owner_profile: owner }: ProfileWork): WorkAuthor => ({
    name: owner?.display_name || t('authorFallback'),
    avatarUrl: owner?.avatar_url || null,
  });
  // setCollected is taken out because the sheet needs it; the remaining marks are spread onto the
  // grid as props.
  const { setCollected, ...marks } = useFeedMarks({ works, getAuthor, onLikeCount: setLikeCount });

  async function playWork(work: ProfileWork): Promise<void> {
    const song = profileWorkToTrack(work, getAuthor(work));
    // A work that yields no track is skipped without a message.
    if (!song) return;
    try {
      await play(song);
      // Reached only once play has resolved, so a failed start does not ask for the lyrics view.
      requestFullscreenLyrics();
    } catch (error) {
      console.error('[CreativeInspiration] Failed to play work:', error);
    }
  }

  function openWork(work: ProfileWork): void {
    if (work.work_type === 'playlist') {
      setOpenPlaylist(work);
      return;
    }
    // Comes before navigate, while the list is still on the page and its position can be read.
    scroll.saveAnchoredOn(work.id);
    navigate(workDetailPath(work), { state: workRouteState(work, getAuthor(work)) });
  }

  function openAuthor(work: ProfileWork): void {
    const ownerId = workOwnerId(work);
    if (ownerId) navigate(userPath(ownerId));
  }

  return (
    <>
      <div key={tab.key} ref={scroll.list} className="inspiration-list" onScroll={scroll.save}>
        <WorksGrid
          {...marks}
          works={works}
          startIndex={scroll.startIndex}
          labels={gridLabels(t)}
          currentTrack={track}
          playing={playing}
          showAuthor
          showMusicLike
          showWorkLike
          showPlaylistCollect
          equalCardGap
          getAuthor={getAuthor}
          onPlayWork={playWork}
          onOpenWork={openWork}
          onAuthorClick={openAuthor}
          emptyNode={
            failed ? (
              <LoadFailed text={t('loadFailed')} onRetry={reload} />
            ) : (
              <p className="inspiration-notice">{t(loading ? 'loading' : tab.emptyText)}</p>
            )
          }
        />
      </div>
      {openPlaylist && (
        <PlaylistWorkSheet
          work={openPlaylist}
          onClose={() => setOpenPlaylist(null)}
          onFavoriteChange={(favorited) => setCollected(openPlaylist.id, favorited)}
        />
      )}
    </>
  );
}
