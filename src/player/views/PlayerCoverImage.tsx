import {
  MusicCoverThumbnail,
  type MusicCoverThumbnailProps,
} from '@/components/media/MusicCoverThumbnail/MusicCoverThumbnail';
import { librarySongKeyBase } from '@/services/music/coverKeys';
import type { Track } from '../model/track';

interface PlayerCoverImageProps
  extends Omit<MusicCoverThumbnailProps, 'cacheKeyBase' | 'thumbnailSrc' | 'originalSrc'> {
  track: Track;
  /** Uses the full cover instead of the thumbnail. */
  fullSize?: boolean;
}

export function PlayerCoverImage({ track, fullSize = false, ...image }: PlayerCoverImageProps) {
  if (!track.coverThumbnail && !track.coverImage) return null;
  return (
    <MusicCoverThumbnail
      cacheKeyBase={track.libraryId ? librarySongKeyBase(track.libraryId) : `music-player:${track.id}`}
      thumbnailSrc={fullSize ? null : track.coverThumbnail}
      originalSrc={track.coverImage}
      draggable={false}
      loading="eager"
      fetchPriority="high"
      {...image}
    />
  );
}
