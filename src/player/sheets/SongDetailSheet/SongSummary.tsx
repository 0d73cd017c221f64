/*
 * Renders the head of the song sheet: cover, title, author and style tags. Images that are missing
 * or fail to load give way to gradients, and pressing a loaded cover opens it enlarged.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { cutText } from '@/lib/cutText';
import { resolveAvatarUrl } from '@/services/api/storageUrls';
import { coverCacheKey, librarySongKeyBase, vaultSongKeyBase } from '@/services/music/coverKeys';
import { buildStyleTagList } from '@/services/music/musicStyles/tags';
import { fallbackGradient } from '../../model/fallbackGradient';
import type { SongDetail } from '../../model/songDetail';
import { CoverZoom } from '../CoverZoom';

/**
 * Cover, title, author and style chips. Include the cover in its key, so that a new one is
 * tried after a failure.
 */
export function SongSummary({ song, coverUrl }: { song: SongDetail; coverUrl?: string }) {
  const { i18n } = useTranslation('common');
  // Nothing here resets the flag, so a failed cover stays hidden until the component is mounted
  // anew. It hides the button along with the image, leaving the gradient and nothing to zoom.
  const [coverFailed, setCoverFailed] = useState(false);
  // A failed avatar is replaced by text cut from the author's name, on a gradient chosen by that
  // name.
  const [avatarFailed, setAvatarFailed] = useState(false);
  const [zoomed, setZoomed] = useState(false);

  // An empty title also falls back, so the image and its enlarged view have a label. The heading
  // shows the title itself, without the fallback.
  const coverLabel = song.title || '封面';
  // The fallback also feeds the avatar's text and gradient, so a song without an author name still
  // gets both.
  const author = song.authorName || '创作者';
  const avatarUrl = resolveAvatarUrl(song.authorAvatarUrl);
  const tags = buildStyleTagList(song, i18n.language);

  // The gradient lies behind the cover from the start and depends on the genre, or on the title if
  // there is no genre. The cover's cache key is built from the library id when the song has one,
  // and otherwise from the song's own id.
  return (
    <>
      <div className="sd-cover" style={{ background: fallbackGradient(song.genre || song.title || '') }}>
        {coverUrl && !coverFailed && (
          <button type="button" onClick={() => setZoomed(true)}>
            <CachedImage
              cacheKey={coverCacheKey(
                song.libraryId ? librarySongKeyBase(song.libraryId) : vaultSongKeyBase(song.id),
              )}
              cacheMode="local-first"
              src={coverUrl}
              alt={coverLabel}
              loading="eager"
              fetchPriority="high"
              onError={() => setCoverFailed(true)}
            />
          </button>
        )}
      </div>
      <h2 className="sd-title">{song.title}</h2>

      <p className="sd-author">
        {avatarUrl && !avatarFailed ? (
          <CachedImage
            className="sd-avatar"
            cacheKey={`song-author:${song.id}:avatar`}
            src={avatarUrl}
            onError={() => setAvatarFailed(true)}
          />
        ) : (
          <span className="sd-avatar" style={{ background: fallbackGradient(author) }} aria-hidden="true">
            {cutText(author, 1)}
          </span>
        )}
        <span>{author}</span>
      </p>

      {tags.length > 0 && (
        <ul className="sd-tags">
          {tags.map((tag) => (
            <li key={tag}>{tag}</li>
          ))}
        </ul>
      )}

      {zoomed && coverUrl && (
        <CoverZoom
          className="sd-zoom-overlay"
          url={coverUrl}
          label={coverLabel}
          onClose={() => setZoomed(false)}
        />
      )}
    </>
  );
}
