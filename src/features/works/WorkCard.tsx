import { memo } from 'react';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { cutText } from '@/lib/cutText';
import type { Track } from '@/player/model/track';
import { resolveAvatarUrl } from '@/services/api/storageUrls';
import type { ProfileWork } from '@/services/works/profileWorks';
import { UNTITLED_WORK } from './model/workFacts';
import { defaultWorkAuthor, type WorkAuthor } from './profileWorkToTrack';
import { WorkCover } from './WorkCover';
import { CollectMark, LikeMark, type WorkMarkOptions } from './WorkMarks';
import { workAvatarKey } from './workImages';
import { actionLabel, workTypeLabel } from './workLabels';

export interface WorkCardOptions extends WorkMarkOptions {
  currentTrack?: Pick<Track, 'id' | 'libraryId'> | null;
  playing?: boolean;
  showPrivateBadge?: boolean;
  showAuthor?: boolean;
  showManage?: boolean;
  /** Shows each cover in its own aspect ratio; on by default. */
  adaptiveImageRatio?: boolean;
  getAuthor?: (work: ProfileWork) => WorkAuthor;
  onPlayWork?: (work: ProfileWork) => void;
  /** Called for images, MVs and playlists. */
  onOpenWork?: (work: ProfileWork) => void;
  onAuthorClick?: (work: ProfileWork) => void;
  onManageWork?: (work: ProfileWork) => void;
}

type WorkCardProps = WorkCardOptions & { work: ProfileWork };

/** More than its lines hold. */
const DESCRIPTION_LENGTH = 200;

const OPENABLE_TYPES = ['image', 'mv', 'playlist'];

function AuthorRow({ work, getAuthor = defaultWorkAuthor, onAuthorClick }: WorkCardProps) {
  const { name, avatarUrl } = getAuthor(work);
  const url = resolveAvatarUrl(avatarUrl);
  return (
    <div className="work-author">
      <button
        type="button"
        className="work-author-avatar"
        aria-label={name}
        onClick={() => onAuthorClick?.(work)}
      >
        {url ? (
          <CachedImage cacheKey={workAvatarKey(work)} cacheMode="local-first" src={url} />
        ) : (
          cutText(name, 1)
        )}
      </button>
      <span className="work-author-name">{name}</span>
    </div>
  );
}

/**
 * Memoised so that existing cards don't render when the grid adds more. When the page renders, all cards do.
 */
export const WorkCard = memo(function WorkCard(props: WorkCardProps) {
  const {
    work,
    labels,
    currentTrack,
    onPlayWork,
    onOpenWork,
    onManageWork,
    adaptiveImageRatio = true,
  } = props;
  const title = work.title || UNTITLED_WORK;
  const play = work.work_type === 'music' && work.media_url ? onPlayWork : undefined;
  const action = OPENABLE_TYPES.includes(work.work_type) ? onOpenWork : play;
  const isCurrent = [currentTrack?.id, currentTrack?.libraryId].includes(work.source_id || work.id);
  const isPlaying = Boolean(play && props.playing && isCurrent);
  const manage = props.showManage ? onManageWork : undefined;
  const manageLabel = actionLabel(labels, 'manageWork', title);

  return (
    <article className={`work-card${isPlaying ? ' is-playing' : ''}`} data-card-id={work.id}>
      {/* Covers the card below its other buttons, because a button must not contain buttons. */}
      {action && (
        <button
          type="button"
          className="work-card-action"
          aria-label={play ? labels.playWork(title) : actionLabel(labels, 'openWork', title)}
          onClick={() => action(work)}
        />
      )}
      <WorkCover work={work} adaptiveRatio={adaptiveImageRatio} imageFallback={labels.imageFallback}>
        <span className="work-type-badge">{workTypeLabel(work, labels)}</span>
        {props.showPrivateBadge && work.visibility === 'private' && (
          <span className="work-private-badge">{labels.private}</span>
        )}
        {isPlaying && (
          <span className="work-playing-bars" aria-hidden="true">
            <i />
            <i />
            <i />
          </span>
        )}
      </WorkCover>
      <div className="work-card-body">
        <h3 className="work-card-title">{title}</h3>
        <p className="work-card-description">
          {cutText(work.description || labels.emptyDescription, DESCRIPTION_LENGTH, '…')}
        </p>
        <div className={`work-card-footer${manage ? ' has-manage' : ''}`}>
          {props.showAuthor && <AuthorRow {...props} />}
          <CollectMark {...props} />
          <LikeMark {...props} />
          {manage && (
            <button
              type="button"
              className="work-manage-btn"
              aria-label={manageLabel}
              title={manageLabel}
              onClick={() => manage(work)}
            >
              <i />
              <i />
              <i />
            </button>
          )}
        </div>
      </div>
    </article>
  );
});
