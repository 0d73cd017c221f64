/*
 * The bar at the top of a work's page, with the back button, the author and, at the right end,
 * either the follow button or the owner's action. The author comes as a separate prop, while the
 * owner's id and the follow state come from `page`.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { cutText } from '@/lib/cutText';
import { resolveAvatarUrl } from '@/services/api/storageUrls';
import type { WorkAuthor } from '../profileWorkToTrack';
import { userPath } from '../workRoutes';
import type { WorkNamespace, WorkPage } from './useWorkPage';
import './WorkTopBar.css';

interface WorkTopBarProps {
  page: WorkPage;
  namespace: WorkNamespace;
  author: WorkAuthor;
  /** Shown to the owner in place of the follow button. */
  ownerAction?: ReactNode;
}

/**
 * An empty `ownerId` disables both the author button and the follow button, since there is no
 * profile to open or follow. On one's own work, a missing `ownerAction` leaves the place empty.
 */
export function WorkTopBar({
  page: { ownerId, isSelf, follow },
  namespace,
  author,
  ownerAction,
}: WorkTopBarProps) {
  const { t } = useTranslation(namespace);
  const navigate = useNavigate();
  // Without a usable URL, the author's name, cut to a length of 1, stands in the avatar's place.
  const avatarUrl = resolveAvatarUrl(author.avatarUrl);
  // Also the button's `aria-label`, so it keeps its name while "…" is shown.
  const followLabel = t(follow.active ? 'following' : 'follow');

  return (
    <header className="work-top-bar">
      <BackButton label={t('back')} />
      <button
        type="button"
        className="work-author-chip"
        aria-label={author.name}
        disabled={!ownerId}
        onClick={() => navigate(userPath(ownerId))}
      >
        <span className="work-author-chip-avatar">
          {avatarUrl ? (
            <CachedImage cacheKey={`profile:${ownerId}:avatar-96`} src={avatarUrl} alt="" />
          ) : (
            cutText(author.name, 1)
          )}
        </span>
        <strong>{author.name}</strong>
      </button>
      {isSelf ? (
        ownerAction
      ) : (
        <button
          type="button"
          className="work-follow"
          aria-label={followLabel}
          aria-pressed={follow.active}
          disabled={follow.isBusy || !ownerId}
          onClick={follow.toggle}
        >
          {follow.isBusy ? '…' : followLabel}
        </button>
      )}
    </header>
  );
}
