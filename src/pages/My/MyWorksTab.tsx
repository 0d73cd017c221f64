/*
 * Shows one of the three lists of works in a shared grid: the user's own, the liked or the
 * collected ones. What differs between them, such as badges, the manage button and the empty
 * state, sits in a table by tab; rows, paging, playing and opening come from the works object of
 * the parent.
 */
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { LoadMore } from '@/components/controls/LoadMore';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { profileGridLabels } from '@/features/profile/gridLabels';
import { WorksGrid, type WorksGridProps } from '@/features/works/WorksGrid';
import { userPath, workOwnerId } from '@/features/works/workRoutes';
import type { ProfileWork } from '@/services/works/profileWorks';
import { useMusicPlayerControls } from '@/state/playerControls';
import type { MyWorks, WorksTab } from './useMyWorks';

interface MyWorksTabProps {
  tab: WorksTab;
  works: MyWorks;
  startIndex: number;
  onManage: (work: ProfileWork) => void;
}

export function MyWorksTab({ tab, works, startIndex, onManage }: MyWorksTabProps) {
  const { t } = useTranslation('my');
  const navigate = useNavigate();
  const { track, playing } = useMusicPlayerControls();

  // The Record type demands an entry for each tab, so a new tab without one fails to compile. The
  // entry is spread before the shared props below, which therefore win if both set the same one.
  const variants: Record<WorksTab, Partial<WorksGridProps>> = {
    works: {
      ...works.marks.gridProps,
      showPrivateBadge: true,
      showManage: true,
      onManageWork: onManage,
      emptyNode: (
        <button
          type="button"
          className="button button--primary my-publish"
          onClick={() => navigate('/publish-work')}
        >
          {t('empty_works_cta')}
        </button>
      ),
    },
    likedWorks: {
      showAuthor: true,
      emptyNode: <GlyphNotice glyph="♡">{t('empty_liked_works')}</GlyphNotice>,
    },
    collectedWorks: {
      showAuthor: true,
      showCollect: true,
      // Being in this list is what makes a work collected, so no lookup is needed.
      isWorkCollected: () => true,
      emptyNode: <GlyphNotice glyph="✩">{t('empty_collected_works')}</GlyphNotice>,
    },
  };

  // When nothing more is left, hasMore is false and so is the end node, which React renders as
  // nothing.
  const { rows, hasMore } = works.lists[tab];
  return (
    <WorksGrid
      {...variants[tab]}
      works={rows}
      startIndex={startIndex}
      endNode={hasMore && <LoadMore load={() => works.loadMore(tab)} />}
      labels={{
        ...profileGridLabels(t),
        mvWork: t('work_type_mv'),
        mvClip: t('work_type_mv_clip'),
        private: t('work_status_private'),
        manageWork: (title) => t('work_manage_aria', { title }),
      }}
      equalCardGap
      currentTrack={track}
      playing={playing}
      getAuthor={works.workAuthor}
      onAuthorClick={(work) => navigate(userPath(workOwnerId(work)))}
      onPlayWork={works.playWork}
      onOpenWork={works.openWork}
    />
  );
}
