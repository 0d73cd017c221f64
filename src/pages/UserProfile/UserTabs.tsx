/*
 * Draws the tab strip of a profile and, under it, either the grid of works or the posts of the
 * chosen tab. Rows, marks and page loaders come in through `content`, so the lists are not fetched
 * here. A work that can be turned into a track goes to the shared player. A work named by a shared
 * link passes the same test first and falls back to `openWork` if it gives no track.
 */
import { useTranslation } from 'react-i18next';
import { LoadMore } from '@/components/controls/LoadMore';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { profileGridLabels } from '@/features/profile/gridLabels';
import { ProfilePosts } from '@/features/profile/ProfilePosts';
import { ProfileTabs } from '@/features/profile/ProfileTabs';
import { useWorkOpener } from '@/features/profile/useWorkOpener';
import { profileWorkToTrack, type WorkAuthor } from '@/features/works/profileWorkToTrack';
import { WorksGrid } from '@/features/works/WorksGrid';
import type { Track } from '@/player/model/track';
import type { ProfileWork } from '@/services/works/profileWorks';
import { useMusicPlayerControls } from '@/state/playerControls';
import { useSharedWork } from './useSharedWork';
import { USER_TABS, type UserContent, type UserTab } from './useUserContent';

interface UserTabsProps {
  content: UserContent;
  author: WorkAuthor;
  tab: UserTab;
  onSelect: (tab: UserTab) => void;
}

export function UserTabs({ content, author, tab, onSelect }: UserTabsProps) {
  const { t } = useTranslation('social');
  const { play, track, playing, togglePause, requestFullscreenLyrics } = useMusicPlayerControls();
  const { works, posts, marks, loading, postMarks } = content;
  const { openWork, playlistSheet } = useWorkOpener(
    () => author,
    ({ id }, isFavorite) => marks.collections.mark(id, isFavorite),
  );

  // A rejected `play` ends here in the console, which is why callers can drop the promise with
  // `void`.
  const start = (song: Track) =>
    play(song).catch((error) => console.error('[UserProfile] play failed:', error));

  function playWork(work: ProfileWork): void {
    const song = profileWorkToTrack(work, author);
    if (!song) return;
    // The library id counts only when it is set: two missing ids would compare equal, and a click
    // would toggle an unrelated song.
    if (song.id === track?.id || (song.libraryId && song.libraryId === track?.libraryId)) togglePause();
    else void start(song);
  }

  useSharedWork((work) => {
    const song = profileWorkToTrack(work, author);
    // A shared link never toggles, so naming the song that already plays calls `play` again
    // instead of pausing it.
    if (!song) return openWork(work);
    void start(song);
    requestFullscreenLyrics();
  });

  return (
    <>
      <ProfileTabs
        tabs={USER_TABS.map((id) => ({ id, label: t(`tab_${id}`) }))}
        active={tab}
        loading={loading}
        onRetry={content.hasFailed ? content.reload : undefined}
        onSelect={onSelect}
      >
        {tab === 'works' ? (
          <WorksGrid
            {...marks.gridProps}
            works={works.rows}
            endNode={works.hasMore && <LoadMore load={content.loadMoreWorks} />}
            labels={{ ...profileGridLabels(t), private: t('vis_private') }}
            currentTrack={track}
            playing={playing}
            emptyNode={<GlyphNotice glyph="♪">{t('empty_works')}</GlyphNotice>}
            onPlayWork={playWork}
            onOpenWork={openWork}
          />
        ) : (
          <ProfilePosts
            kind={tab}
            posts={posts[tab]}
            emptyText={t(`empty_${tab}`)}
            loadMore={content.moreOf(tab)}
            marks={postMarks}
          />
        )}
      </ProfileTabs>
      {playlistSheet}
    </>
  );
}
