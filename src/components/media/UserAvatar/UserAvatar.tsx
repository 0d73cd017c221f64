import { type CSSProperties, useState } from 'react';
import { toStorageRenderImageUrl } from '@/services/api/storageUrls';
import { imageCacheKey } from '@/services/media/thumbnailCache/sources';
import { firstCharacter } from '@/services/social/profileDisplay';
import { CachedImage } from '../CachedImage/CachedImage';
import './UserAvatar.css';

export interface UserAvatarProps {
  avatarUrl?: string | null;
  displayName?: string | null;
  /** Width and height in pixels. */
  size?: number;
  className?: string;
  onClick?: () => void;
  style?: CSSProperties;
}

/** A user's round picture, or the first letter of their name. */
export function UserAvatar({
  avatarUrl,
  displayName,
  size = 32,
  className = '',
  onClick,
  style,
}: UserAvatarProps) {
  const [failedUrl, setFailedUrl] = useState('');
  const url = avatarUrl ? toStorageRenderImageUrl(avatarUrl, { width: 96 }) : '';
  if (failedUrl && failedUrl !== url) setFailedUrl('');
  const showsImage = url !== '' && url !== failedUrl;
  const name = displayName ?? '';

  const box = {
    className: `user-avatar ${className}`.trim(),
    style: {
      width: size,
      height: size,
      fontSize: size * 0.4,
      ...(showsImage && { background: 'transparent', color: 'transparent' }),
      ...style,
    },
    children: showsImage ? (
      <CachedImage
        cacheKey={imageCacheKey('profile-avatar', url)}
        src={url}
        alt={name}
        onError={() => setFailedUrl(url)}
      />
    ) : (
      firstCharacter(name)
    ),
  };
  if (!onClick) return <div {...box} />;
  return <button type="button" {...box} aria-label={name || undefined} onClick={onClick} />;
}
