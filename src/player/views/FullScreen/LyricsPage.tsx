/*
 * Shows the cover beside the lyrics column, both for the current track of the player view. The
 * preview image fills the aura and the full-size original fills the stage, each reporting its load
 * error to its own handler.
 */
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { LyricsColumn } from '../Lyrics/LyricsColumn';
import { PlayerCoverImage } from '../PlayerCoverImage';
import { usePlayerView } from '../viewContext';
import './LyricsPage.css';

export function LyricsPage() {
  const { t } = useTranslation('common');
  // The two cover flags are checked separately: with a preview but no original, the aura shows the
  // image while the stage shows the drawn fallback. The fallback has the `img` role and a label
  // because its spans hold no text, and an untitled song gets a general word in its alt text.
  const { track, cover } = usePlayerView();

  return (
    <div className="gmp-full-lyrics-page">
      <div className={classNames('gmp-full-cover-stage', cover.hasOriginal && 'has-cover')}>
        <div className="gmp-full-cover-aura">
          {track && cover.hasPreview && <PlayerCoverImage track={track} onError={cover.onPreviewError} />}
        </div>
        <div className="gmp-full-cover">
          {track && cover.hasOriginal ? (
            <PlayerCoverImage
              track={track}
              fullSize
              alt={t('player.cover_alt', { title: track.title || t('player.song') })}
              onError={cover.onOriginalError}
            />
          ) : (
            <div className="gmp-full-cover-fallback" role="img" aria-label={t('player.generated_cover')}>
              <span className="gmp-full-cover-moon" />
              <span className="gmp-full-cover-horizon" />
              <span className="gmp-full-cover-figure" />
            </div>
          )}
        </div>
      </div>
      <div className="gmp-full-lyrics-frame">
        <LyricsColumn surface="full" />
      </div>
    </div>
  );
}
