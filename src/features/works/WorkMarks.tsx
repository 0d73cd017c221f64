/*
 * The two small marks on a work's card, one for collecting and one for liking. Each first decides
 * from the work's type and the page's options whether it appears, then asks the page's callback
 * for the state and hands a press back with the work. Neither holds state, so a mark changes only
 * when the page renders it again with a new answer.
 */
import { BookmarkIcon, HeartIcon, StarIcon } from '@/components/media/markIcons';
import type { ProfileWork } from '@/services/works/profileWorks';
import { formatWorkCount } from './model/counts';
import { UNTITLED_WORK, workLikeCount } from './model/workFacts';
import { actionLabel, type WorksGridLabels } from './workLabels';

export interface WorkMarkOptions {
  labels: WorksGridLabels;
  /**
   * Applies to works of the type `music` only; other types ignore it.
   */
  showMusicLike?: boolean;
  /** Shows the like button on image cards. */
  showWorkLike?: boolean;
  showCollect?: boolean;
  /**
   * Enough for playlists alone; `showCollect` covers every type, playlists included.
   */
  showPlaylistCollect?: boolean;
  isWorkLiked?: (work: ProfileWork) => boolean;
  onToggleLike?: (work: ProfileWork) => void;
  isWorkCollected?: (work: ProfileWork) => boolean;
  /** Without it, the collect button only shows the state. */
  onToggleCollect?: (work: ProfileWork) => void;
}

type MarkProps = WorkMarkOptions & { work: ProfileWork };

export function CollectMark({ work, labels, isWorkCollected, onToggleCollect, ...options }: MarkProps) {
  const isPlaylist = work.work_type === 'playlist';
  // With only `showPlaylistCollect`, a playlist passes and a song returns null here.
  if (!options.showCollect && !(options.showPlaylistCollect && isPlaylist)) return null;
  // Without the callback, the work counts as not collected.
  const collected = isWorkCollected?.(work) ?? false;
  const className = `work-collect-btn${collected ? ' is-collected' : ''}`;
  const label = actionLabel(labels, collected ? 'uncollectWork' : 'collectWork', work.title || UNTITLED_WORK);
  const Icon = isPlaylist ? BookmarkIcon : StarIcon;
  const icon = <Icon filled={collected} size={16} />;

  return onToggleCollect ? (
    <button
      type="button"
      className={className}
      aria-label={label}
      aria-pressed={collected}
      onClick={() => onToggleCollect(work)}
    >
      {icon}
    </button>
  ) : (
    <span className={className} role="img" aria-label={label}>
      {icon}
    </span>
  );
}

export function LikeMark({ work, labels, isWorkLiked, onToggleLike, ...options }: MarkProps) {
  // A type that is neither music nor image gets no like button, whatever the options say.
  const isOffered =
    (work.work_type === 'music' && options.showMusicLike) ||
    (work.work_type === 'image' && options.showWorkLike);
  // Unlike the collect mark, this one has no display-only form: without a handler, nothing is
  // rendered, not even the count.
  if (!isOffered || !onToggleLike) return null;
  const liked = isWorkLiked?.(work) ?? false;

  return (
    <button
      type="button"
      className={`work-like-btn${liked ? ' is-liked' : ''}`}
      aria-label={actionLabel(labels, liked ? 'unlikeWork' : 'likeWork', work.title || UNTITLED_WORK)}
      aria-pressed={liked}
      onClick={() => onToggleLike(work)}
    >
      <HeartIcon filled={liked} size={16} />
      {formatWorkCount(workLikeCount(work))}
    </button>
  );
}
