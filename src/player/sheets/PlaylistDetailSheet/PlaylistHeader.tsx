/*
 * Shows a playlist's cover, name, publisher and description, and opens the cover enlarged on a
 * tap. It needs only the summary fields, so it can render before the songs have loaded.
 */
import { useState } from 'react';
import { LongText } from '@/components/controls/LongText';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { resolveAvatarUrl, resolveImageUrl } from '@/services/api/storageUrls';
import type { PlaylistSummary } from '@/services/music/playlists';
import { fallbackGradient } from '../../model/fallbackGradient';
import { CoverZoom } from '../CoverZoom';
import { UNNAMED_PLAYLIST, UNNAMED_PUBLISHER } from './playlistSource';

/**
 * The caller supplies `coverKey` because the playlist alone doesn't tell which kind of source it
 * came from. The avatar's key needs no such distinction and is built here from the id.
 */
export function PlaylistHeader({ playlist, coverKey }: { playlist: PlaylistSummary; coverKey: string }) {
  const [zoomed, setZoomed] = useState(false);
  // Also labels the cover button and the zoomed image and feeds the gradient, so an unnamed
  // playlist still has a readable label.
  const name = playlist.name || UNNAMED_PLAYLIST;
  // Without a URL, the button is disabled and shows a note sign on the gradient. The zoom checks
  // the URL as well, so it disappears if the loaded detail turns out to have no cover.
  const coverUrl = resolveImageUrl(playlist.cover_url);
  const avatarUrl = resolveAvatarUrl(playlist.publisher_avatar);

  return (
    <header className="playlist-sheet-header">
      <button
        type="button"
        className="playlist-sheet-cover"
        style={{ background: fallbackGradient(name) }}
        aria-label={name}
        disabled={!coverUrl}
        onClick={() => setZoomed(true)}
      >
        {coverUrl ? <CachedImage cacheKey={coverKey} cacheMode="local-first" src={coverUrl} /> : '♫'}
      </button>
      <div className="playlist-sheet-about">
        <h2>{name}</h2>
        <p className="playlist-sheet-publisher">
          {avatarUrl && (
            <CachedImage
              cacheKey={`playlist-detail:${playlist.id}:avatar`}
              cacheMode="local-first"
              src={avatarUrl}
            />
          )}
          <span>{playlist.publisher_name || UNNAMED_PUBLISHER}</span>
        </p>
        {playlist.description && (
          <p className="playlist-sheet-description">
            <LongText text={playlist.description} firstLength={500} />
          </p>
        )}
      </div>
      {zoomed && coverUrl && (
        <CoverZoom
          className="playlist-work-sheet-zoom"
          url={coverUrl}
          label={name}
          onClose={() => setZoomed(false)}
        />
      )}
    </header>
  );
}
