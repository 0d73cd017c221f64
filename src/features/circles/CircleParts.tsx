import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { toStorageRenderImageUrl } from '@/services/api/storageUrls';
import type { Circle } from '@/services/social/circles';
import { firstCharacter } from '@/services/social/profileDisplay';
import './CircleParts.css';

interface CircleCoverProps {
  circle: Circle | null | undefined;
  /** Loads the image at once, for a cover at the top of a page. */
  isEager?: boolean;
}

/** The circle's cover, or a gradient if it has none. Fills its positioned parent. */
export function CircleCover({ circle, isEager = false }: CircleCoverProps) {
  return (
    <span className="circle-cover">
      {circle?.cover_url && (
        <CachedImage
          cacheKey={`circle:${circle.id}:cover-750`}
          src={toStorageRenderImageUrl(circle.cover_url, { width: 750, quality: 70 })}
          loading={isEager ? 'eager' : 'lazy'}
          fetchPriority={isEager ? 'high' : undefined}
        />
      )}
    </span>
  );
}

interface AvatarImageProps {
  /** The prefix of the cache key. */
  owner: string;
  url: string | null | undefined;
  width: 96 | 200;
  /** The first character is shown if there is no image. */
  name: string | null | undefined;
}

function AvatarImage({ owner, url, width, name }: AvatarImageProps) {
  const src = toStorageRenderImageUrl(url ?? '', { width });
  return src ? <CachedImage cacheKey={`${owner}:avatar-${width}`} src={src} /> : firstCharacter(name);
}

interface CircleEmblemProps extends Pick<AvatarImageProps, 'width' | 'name'> {
  circle: Circle | null | undefined;
}

export function CircleEmblem({ circle, ...image }: CircleEmblemProps) {
  return (
    <span className="circle-emblem" aria-hidden="true">
      <AvatarImage owner={`circle:${circle?.id}`} url={circle?.avatar_url} {...image} />
    </span>
  );
}

/** The pathfinder's avatar with a text beside it. Both link to their profile page. */
export function PathfinderLink({ creator, children }: Pick<Circle, 'creator'> & { children: ReactNode }) {
  const navigate = useNavigate();
  return (
    <button
      type="button"
      className="circle-pathfinder"
      disabled={!creator?.id}
      onClick={() => navigate(`/user/${creator?.id}`)}
    >
      <span className="circle-emblem" aria-hidden="true">
        <AvatarImage
          owner={`profile:${creator?.id}`}
          url={creator?.avatar_url}
          width={96}
          name={creator?.display_name}
        />
      </span>
      <span className="circle-pathfinder-text">{children}</span>
    </button>
  );
}

export function CircleTags({ tags }: { tags: Circle['tags'] | undefined }) {
  if (!tags?.length) return null;
  return (
    <span className="circle-tags">
      {tags.map((tag) => (
        <span key={tag} className="circle-tag">
          {tag}
        </span>
      ))}
    </span>
  );
}
