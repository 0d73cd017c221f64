/*
 * Lays out the versions of one storyboard as pages of a track that scrolls sideways, with a pager
 * once there are at least two. The scroll position decides which page is current: scrolling
 * updates the pager, and the pager's buttons scroll the track.
 */
import { memo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { clamp, twoDigits } from '@/lib/numbers';
import { defaultStoryboardVersionId } from '@/services/mv/model/clips/versions';
import { useWorkspaceState } from '../store/useWorkspace';
import { VersionPager } from '../versions/VersionPager';
import { type ClipCardProps, VersionCard, WaitingCard } from './ClipCards';
import { versionsOf } from './selectors';

/**
 * Measured anew on each call, because the pages move when the layout changes.
 */
const pageOffsets = (track: HTMLElement): number[] =>
  [...track.children].map((page) => (page as HTMLElement).offsetLeft);

/** If two pages are equally near, the earlier one. */
function nearestPage(track: HTMLElement): number {
  // With pages at 0, 300 and 600 and the track at 450, the distances are 450, 150 and 150, and the
  // result is page 1.
  const distances = pageOffsets(track).map((offset) => Math.abs(offset - track.scrollLeft));
  return distances.indexOf(Math.min(...distances));
}

/** A storyboard's video versions side by side. */
export const ShotVersions = memo(function ShotVersions(card: ClipCardProps) {
  const { t } = useTranslation('aiMvVideo');
  const { id, sequence } = card.storyboard;
  const versions = useWorkspaceState((state) => versionsOf(state, id));
  const selectedId = useWorkspaceState((state) => state.selectedVersionIds[id]);
  const track = useRef<HTMLElement>(null);
  const [visiblePage, setVisiblePage] = useState(0);
  // Has to stay below the hooks, which React needs in the same order on each render.
  if (versions.length === 0) return <WaitingCard {...card} />;

  function turn(step: -1 | 1): void {
    if (!track.current) return;
    // Starts from where the track really is, and stops at the ends: from the last of three pages,
    // a step forward stays at 2.
    const page = clamp(nearestPage(track.current) + step, 0, versions.length - 1);
    setVisiblePage(page);
    track.current.scrollTo({ left: pageOffsets(track.current)[page] ?? 0, behavior: 'smooth' });
  }

  // Without a selection the default id stands in. Version 1 is then marked as selected too, even
  // if its id is a different one.
  const chosenId = selectedId || defaultStoryboardVersionId(id);
  return (
    <div>
      <section
        ref={track}
        className="mv-clips-track"
        aria-label={t('video_versions_for_storyboard', { sequence: twoDigits(sequence) })}
        onScroll={(event) => setVisiblePage(nearestPage(event.currentTarget))}
      >
        {versions.map((version) => (
          <VersionCard
            key={version.id}
            {...card}
            version={version}
            isSelected={version.id === chosenId || (!selectedId && version.number === 1)}
            deletable={versions.length > 1}
          />
        ))}
      </section>
      {versions.length > 1 && (
        <VersionPager
          versions={versions}
          index={Math.min(visiblePage, versions.length - 1)}
          chosenId={chosenId}
          previousLabel={t('previous_video_version')}
          nextLabel={t('next_video_version')}
          onTurn={turn}
        />
      )}
    </div>
  );
});
