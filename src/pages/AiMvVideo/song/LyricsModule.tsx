/*
 * Shows the lyrics in an editable field, says whether they have timestamps, and offers to
 * recognize them from the song's audio as long as they have none. The text, the running state and
 * the recognized result all live in the parent, which hears of each edit and press through
 * callbacks.
 */
import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { MAX_LYRICS_LENGTH } from '@/services/mv/model/song/lyrics';
import type { MvSong } from '@/services/mv/model/song/song';

export interface LyricsModuleProps {
  songPageLocked: boolean;
  songLyrics: string;
  /**
   * Decides which of two states is shown: with timestamps, the recognize button disappears and the
   * status turns ready. Empty lyrics and lyrics without timestamps both count as not ready.
   */
  hasTimestampedLyrics: boolean;
  lyricsRecognizing: boolean;
  lyricsStatusText: string;
  lyricsError: string;
  /**
   * While this is true, a notice with a button asks the user to accept the offer, so the field
   * isn't replaced without a press.
   */
  hasLyricsOffer: boolean;
  onRecognizeLyrics(): void;
  onTakeLyricsOffer(): void;
  onSongLyricsChange(lyrics: string): void;
}

/**
 * Needs a song that isn't null, so the parent must check for one before rendering this.
 */
export function LyricsModule({ song, ...props }: LyricsModuleProps & { song: MvSong }) {
  const { t } = useTranslation('aiMvVideo');
  const fieldId = useId();
  const { songPageLocked: locked, hasTimestampedLyrics: isTimed, lyricsRecognizing } = props;

  // Recognition needs an audio URL and can't be started twice, but the field itself stays editable
  // while it runs; only the lock disables it. The lock also hides the offer, since accepting it
  // would change the lyrics. With '啦啦' the counter reads 2/5000.
  return (
    <section>
      <div className="mv-song-field-head">
        <label htmlFor={fieldId}>{t('lyrics_input_label')}</label>
        <span className="mv-song-counter">
          {props.songLyrics.length}/{MAX_LYRICS_LENGTH}
        </span>
        {!isTimed && (
          <button
            type="button"
            className="button button--small"
            disabled={locked || lyricsRecognizing || !song.audioUrl}
            onClick={() => props.onRecognizeLyrics()}
          >
            {t(lyricsRecognizing ? 'recognizing_lyrics' : 'recognize_lyrics')}
          </button>
        )}
      </div>
      <textarea
        id={fieldId}
        className="field"
        rows={6}
        spellCheck={false}
        maxLength={MAX_LYRICS_LENGTH}
        value={props.songLyrics}
        disabled={locked}
        onChange={(event) => props.onSongLyricsChange(event.target.value)}
      />
      <p className={`mv-song-status ${isTimed ? 'is-ready' : 'is-failed'}`}>
        <span>{props.lyricsStatusText}</span>
        <strong>{t(isTimed ? 'lyrics_timestamp_ready' : 'lyrics_timestamp_required')}</strong>
      </p>
      {props.hasLyricsOffer && !locked && (
        <div className="mv-song-status">
          <span role="status">{t('lyrics_offer')}</span>
          <button type="button" className="button button--small" onClick={() => props.onTakeLyricsOffer()}>
            {t('lyrics_offer_use')}
          </button>
        </div>
      )}
      <ErrorLine reveal text={props.lyricsError} />
    </section>
  );
}
