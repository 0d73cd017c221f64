import { useState } from 'react';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { PauseIcon, PlayIcon } from '@/components/media/mediaIcons';
import { resolveImageUrl } from '@/services/api/storageUrls';
import {
  coverCacheKey,
  coverThumbCacheKey,
  librarySongKeyBase,
  vaultSongKeyBase,
} from '@/services/music/coverKeys';
import { useMusicPlayerControls } from '@/state/playerControls';
import { NoteIcon } from '../icons';
import { needsRestart, trackOfSong, type VaultSong } from './song';

/** The cover of a song card, which plays and pauses the song. Use the cover URLs as its key. */
export function SongCover({ song }: { song: VaultSong }) {
  const { track, playing, play, togglePause } = useMusicPlayerControls();
  const [failedUrls, setFailedUrls] = useState<string[]>([]);
  const thumbnail = resolveImageUrl(song.coverThumbnail);
  const fullSize = resolveImageUrl(song.coverImage);
  const firstIntact = (...urls: (string | undefined)[]) =>
    urls.find((url) => url && !failedUrls.includes(url));
  const shownUrl = firstIntact(thumbnail, fullSize);
  const keyBase = song.libraryId ? librarySongKeyBase(song.libraryId) : vaultSongKeyBase(song.id);

  const artwork = (
    <>
      <NoteIcon />
      {shownUrl && (
        <CachedImage
          cacheKey={shownUrl === thumbnail ? coverThumbCacheKey(keyBase) : coverCacheKey(keyBase)}
          src={shownUrl}
          onError={() => setFailedUrls((failed) => [...failed, shownUrl])}
        />
      )}
    </>
  );
  if (!song.audioUrl) return <div className="song-card-cover">{artwork}</div>;

  const isCurrent = track?.id === song.id;
  const isPlaying = isCurrent && playing;
  const toggle = () => {
    if (isCurrent && !needsRestart(song, track)) return togglePause();
    const covers = { coverImage: firstIntact(fullSize, thumbnail), coverThumbnail: thumbnail ?? null };
    play(trackOfSong(song, covers)).catch((error) => console.warn('[VaultSongCard] 播放失败', error));
  };
  return (
    <button
      type="button"
      className="song-card-cover"
      aria-label={isPlaying ? '暂停' : '播放'}
      onClick={toggle}
    >
      {artwork}
      <span className="song-card-mark" data-playing={isPlaying}>
        {isPlaying ? <PauseIcon /> : <PlayIcon />}
      </span>
    </button>
  );
}
