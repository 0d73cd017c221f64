import { type ReactNode, useState } from 'react';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { MusicCoverThumbnail } from '@/components/media/MusicCoverThumbnail/MusicCoverThumbnail';
import { MvVideoPoster } from '@/components/media/MvVideoPoster/MvVideoPoster';
import { fallbackGradient } from '@/player/model/fallbackGradient';
import { librarySongKeyBase } from '@/services/music/coverKeys';
import type { ProfileWork } from '@/services/works/profileWorks';
import { isLyricsVideo, metadataText, workCoverShape, workLibraryId } from './model/workFacts';
import {
  lyricsVideoPosterUrl,
  musicThumbnailUrl,
  workCoverKey,
  workCoverUrl,
  workFirstFrameKey,
} from './workImages';

const GLYPHS: Record<string, string> = { music: '♪', playlist: '♫' };

interface WorkCoverProps {
  work: ProfileWork;
  adaptiveRatio: boolean;
  imageFallback: string;
  /** The badges over the cover. */
  children: ReactNode;
}

export function WorkCover({ work, adaptiveRatio, imageFallback, children }: WorkCoverProps) {
  const [failed, setFailed] = useState(false);
  const posterUrl = lyricsVideoPosterUrl(work);
  const url = posterUrl ?? workCoverUrl(work);
  const videoUrl = isLyricsVideo(work) && !posterUrl ? work.media_url : null;
  const showsFallback = !videoUrl && (failed || !url);
  const glyph = GLYPHS[work.work_type];

  function media(): ReactNode {
    if (videoUrl) {
      const aspectRatio = metadataText(work, 'aspect_ratio') ?? '9:16';
      return (
        <MvVideoPoster
          className="work-cover-video"
          src={videoUrl}
          cacheKey={workFirstFrameKey(work)}
          aspectRatio={aspectRatio}
        />
      );
    }
    if (failed) return null;
    const image = { loading: 'lazy', onError: () => setFailed(true) } as const;
    // Rendered even without a URL, because the cache may have the song's cover from another list.
    if (work.work_type === 'music') {
      return (
        <MusicCoverThumbnail
          {...image}
          cacheKeyBase={librarySongKeyBase(workLibraryId(work))}
          thumbnailSrc={musicThumbnailUrl(work)}
          originalSrc={work.cover_url}
        />
      );
    }
    return url && <CachedImage {...image} cacheKey={workCoverKey(work)} cacheMode="local-first" src={url} />;
  }

  return (
    <div
      className={adaptiveRatio ? `work-cover work-cover--${workCoverShape(work)}` : 'work-cover'}
      style={showsFallback && glyph ? { background: fallbackGradient(work.title ?? '') } : undefined}
    >
      {showsFallback && (
        <span className={glyph ? 'work-cover-glyph' : 'work-cover-text'}>{glyph ?? imageFallback}</span>
      )}
      {media()}
      {children}
    </div>
  );
}
