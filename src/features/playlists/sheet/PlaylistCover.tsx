/*
 * Shows the playlist's cover as a button that opens it in a full image viewer. Without a usable
 * cover it draws a gradient derived from the playlist's name, which can't be clicked and is hidden
 * from screen readers.
 */
import { useState } from 'react';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { fallbackGradient } from '@/player/model/fallbackGradient';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { referrerPolicyForUrl } from '@/services/media/thumbnailCache/sources';
import type { UserPlaylist } from '@/services/music/playlists';

export function PlaylistCover({ playlist }: { playlist: UserPlaylist }) {
  const [isZoomed, setZoomed] = useState(false);
  // Resolved once, so that the cached image, the viewer and the viewer's referrer policy work from
  // the same URL.
  const src = resolveImageUrl(playlist.cover_url);
  // Covers both a playlist without a cover and a URL that resolves to nothing.
  if (!src) {
    return (
      <div className="pls-cover" aria-hidden="true" style={{ background: fallbackGradient(playlist.name) }}>
        ♪
      </div>
    );
  }
  return (
    <>
      <button type="button" className="pls-cover" aria-label="封面" onClick={() => setZoomed(true)}>
        <CachedImage
          cacheKey={`playlist:${playlist.id}:cover`}
          cacheMode="local-first"
          src={src}
          alt="封面"
        />
      </button>
      {isZoomed && (
        <ImageViewer
          label="封面"
          images={[{ src, referrerPolicy: referrerPolicyForUrl(src) }]}
          onClose={() => setZoomed(false)}
        />
      )}
    </>
  );
}
