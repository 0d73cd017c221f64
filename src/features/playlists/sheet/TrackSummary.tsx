/*
 * Draws the number, cover, title, subtitle and duration of a song, without any button or checkbox,
 * so that each list can wrap it in its own control. It keeps no state and depends on the caller
 * for the cover's cache key. Subtitles are localized to the current interface language.
 */
import { useTranslation } from 'react-i18next';
import { MusicCoverThumbnail } from '@/components/media/MusicCoverThumbnail/MusicCoverThumbnail';
import { twoDigits } from '@/lib/numbers';
import type { PlaylistPickerCandidate } from '../model/pickerCandidates';
import { formatTrackTime, playlistTrackSubtitle } from '../playlistTracks';

interface TrackSummaryProps {
  /**
   * Counted from zero and raised by one for display, so the first song is number 1.
   */
  index: number;
  /**
   * The id is left out because the caller uses it for keys and actions. The thumbnail is optional:
   * without it, the original cover is enough for an image to be drawn.
   */
  song: Omit<PlaylistPickerCandidate, 'id'> & { cover_thumbnail?: string | null };
  /** False for a song that its publisher has hidden. */
  isAvailable?: boolean;
}

/** The part that the rows of the playlist and of the picker have in common. */
export function TrackSummary({ index, song, isAvailable = true }: TrackSummaryProps) {
  // The language is passed to the subtitle, while t supplies the text that replaces the subtitle
  // of an unavailable song.
  const { t, i18n } = useTranslation('common');
  return (
    <>
      <span className="pls-track-number">{twoDigits(index + 1)}</span>
      <span className="pls-track-cover">
        {(song.cover_thumbnail || song.cover_image) && (
          <MusicCoverThumbnail
            cacheKeyBase={song.cache_key_base}
            thumbnailSrc={song.cover_thumbnail}
            originalSrc={song.cover_image}
            loading="lazy"
          />
        )}
      </span>
      <span className="pls-track-texts">
        <strong dir="auto">{song.title}</strong>
        <small>
          {isAvailable
            ? playlistTrackSubtitle(song.genre, song.moods, i18n.language)
            : t('player.song_unavailable')}
        </small>
      </span>
      {isAvailable && <span className="pls-track-time">{formatTrackTime(song.duration_ms)}</span>}
    </>
  );
}
