import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { UserAvatar } from '@/components/media/UserAvatar/UserAvatar';
import { toStorageRenderImageUrl } from '@/services/api/storageUrls';
import { imageCacheKey } from '@/services/media/thumbnailCache/sources';
import { formatCommentTime } from '@/services/social/commentTexts';
import { topicName, type UserPost } from '@/services/social/posts';
import { firstCharacter, profileTitle } from '@/services/social/profileDisplay';
import './PostHeader.css';

const AVATAR_PX = 36;

interface PostHeaderProps {
  post: UserPost;
  inCircle?: boolean;
  onAvatarClick?: (authorId: string) => void;
  rightAction?: ReactNode;
}

/**
 * The author and date of a post. If a circle has shared it with everybody, the circle is shown as its author.
 */
export function PostHeader({ post, inCircle = false, onAvatarClick, rightAction }: PostHeaderProps) {
  const { t, i18n } = useTranslation('social');
  const navigate = useNavigate();
  const { author, category } = post;
  const circle = !inCircle && post.circle_id && post.circle_visibility === 'public' ? post.circle : null;
  const name = circle?.name ?? (author?.display_name || t('anonymous'));
  const openAuthor = onAvatarClick ?? ((authorId: string) => navigate(`/user/${authorId}`));

  return (
    <header className="post-header">
      {circle ? (
        <CircleAvatar
          avatarUrl={circle.avatar_url}
          circleName={circle.name}
          onClick={() => navigate(`/circle/${circle.id}/home`)}
        />
      ) : (
        <UserAvatar
          avatarUrl={author?.avatar_url}
          displayName={name}
          size={AVATAR_PX}
          onClick={author?.id ? () => openAuthor(author.id) : undefined}
        />
      )}
      <div className="post-header-main">
        <div className="post-header-identity">
          <span className="post-header-name">{name}</span>
          {circle ? (
            <span className="post-header-circle-badge">{t('circle_badge')}</span>
          ) : (
            <span className="post-header-title">{profileTitle(author)}</span>
          )}
        </div>
        <time className="post-header-time" dateTime={post.created_at}>
          {formatCommentTime(post.created_at)}
        </time>
      </div>
      {!circle && category && (
        <span className="post-header-category">
          {category.icon} {topicName(category, i18n.language)}
        </span>
      )}
      {rightAction}
    </header>
  );
}

interface CircleAvatarProps {
  avatarUrl: string | null;
  circleName: string;
  onClick: () => void;
}

function CircleAvatar({ avatarUrl, circleName, onClick }: CircleAvatarProps) {
  const url = avatarUrl && toStorageRenderImageUrl(avatarUrl, { width: 96 });
  return (
    <button type="button" className="post-header-circle-avatar" aria-label={circleName} onClick={onClick}>
      {url ? (
        <CachedImage cacheKey={imageCacheKey('circle-avatar:96', url)} src={url} alt={circleName} />
      ) : (
        firstCharacter(circleName)
      )}
    </button>
  );
}
