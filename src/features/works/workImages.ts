import { resolveAvatarUrl, resolveImageUrl } from '@/services/api/storageUrls';
import { prefetchThumbnails } from '@/services/media/thumbnailCache/prefetch';
import { coverCacheKey, coverThumbCacheKey, librarySongKeyBase } from '@/services/music/coverKeys';
import type { ProfileWork } from '@/services/works/profileWorks';
import { isLyricsVideo, metadataText, workLibraryId } from './model/workFacts';

/** The images of a work's card and their cache keys, also for pages that prefetch them. */

/** The number of works that a two-column grid shows first. */
const PREFETCHED_WORKS = 12;

export const workAvatarKey = ({ owner_id, id }: ProfileWork): string => `profile-avatar:${owner_id || id}`;

export const workCoverKey = ({ id }: ProfileWork): string => `profile-work:${id}:cover`;

export const workFirstFrameKey = ({ id }: ProfileWork): string => `profile-work:${id}:mv-first-frame`;

export const musicThumbnailUrl = (work: ProfileWork): string | undefined =>
  resolveImageUrl(work.cover_thumbnail_url || metadataText(work, 'cover_thumbnail_url', 'cover_thumbnail'));

export const lyricsVideoPosterUrl = (work: ProfileWork): string | undefined =>
  isLyricsVideo(work) ? resolveImageUrl(metadataText(work, 'poster_url', 'video_poster_url')) : undefined;

function thumbnailUrl(work: ProfileWork): string | undefined {
  if (work.work_type === 'music') return musicThumbnailUrl(work);
  if (work.work_type !== 'image') return undefined;
  return resolveImageUrl(metadataText(work, 'thumb_url', 'cover_thumb_url', 'thumbnail_url'));
}

/** The smallest image that represents the work. */
export const workCoverUrl = (work: ProfileWork): string | undefined =>
  thumbnailUrl(work) ?? resolveImageUrl(work.cover_url);

function cardCoverKey(work: ProfileWork): string {
  if (work.work_type !== 'music') return workCoverKey(work);
  const base = librarySongKeyBase(workLibraryId(work));
  return musicThumbnailUrl(work) ? coverThumbCacheKey(base) : coverCacheKey(base);
}

/** Loads the covers and avatars of the first cards into the image cache. */
export const prefetchProfileWorkThumbnails = (
  works: readonly ProfileWork[],
  limit = PREFETCHED_WORKS,
): Promise<void> =>
  prefetchThumbnails(
    works.slice(0, limit).flatMap((work) => [
      {
        cacheKey: cardCoverKey(work),
        src: (isLyricsVideo(work) ? lyricsVideoPosterUrl(work) : workCoverUrl(work)) ?? '',
      },
      { cacheKey: workAvatarKey(work), src: resolveAvatarUrl(work.owner_profile?.avatar_url) ?? '' },
    ]),
    { priority: 'visible' },
  );
