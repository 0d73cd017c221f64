import { resolveImageUrl } from '@/services/api/storageUrls';
import type { ProfileWork } from '@/services/works/profileWorks';
import { isLyricsVideo, metadataText } from './model/workFacts';

/** The images of a work's card and their cache keys, also for pages that prefetch them. */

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

/** The smallest image that can stand for the work. */
export const workCoverUrl = (work: ProfileWork): string | undefined =>
  thumbnailUrl(work) ?? resolveImageUrl(work.cover_url);
