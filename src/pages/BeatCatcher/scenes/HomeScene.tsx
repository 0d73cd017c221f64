import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useAudioChooser } from '@/components/audio/useAudioChooser';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { classNames } from '@/lib/dom/classNames';
import type { LatestLoad } from '@/lib/react/useLatestLoad';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { BeatIcon } from '../controls/BeatIcon';
import { type PlatformSong, PRACTICE_TRACKS } from '../game/requests';
import { startGame } from '../game/scenes';
import {
  canStart,
  missingHalf,
  selectOwnAudio,
  selectPlatformSong,
  selectPracticeTrack,
} from '../game/sources';
import { useGame, useGameFields, useGameValue } from '../game/useGame';
import './HomeScene.css';
import { LyricsEditor } from './LyricsEditor';
import { TrackRow } from './TrackRow';

export type PlatformList = LatestLoad<PlatformSong[]>;

function PlatformSongs({ data: songs, loading, error, reload }: PlatformList) {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { platformSong } = useGameFields('platformSong');
  if (songs?.length === 0) return null;
  return (
    <section>
      <h2>{t('platform_library')}</h2>
      {loading && <p className="beat-home-note">{t('platform_loading')}</p>}
      {Boolean(error) && <LoadFailed small onRetry={reload} />}
      {songs?.map((song) => {
        const coverUrl = resolveImageUrl(song.cover_image_url);
        return (
          <TrackRow
            key={song.id}
            title={song.title}
            lyrics={song.lyrics}
            cover={
              coverUrl && (
                <CachedImage cacheKey={`music-library:${song.id}:cover`} src={coverUrl} alt={song.title} />
              )
            }
            selected={song.id === platformSong?.id}
            onSelect={() => selectPlatformSong(game, song)}
          />
        );
      })}
    </section>
  );
}

function OwnTrack() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { ownAudio, usesOwnLyrics } = useGameFields('ownAudio', 'usesOwnLyrics');
  const [editing, setEditing] = useState(false);
  const chooser = useAudioChooser((file) => selectOwnAudio(game, file));
  return (
    <section>
      <h2>{t('upload_my_track')}</h2>
      <div className="beat-own-track">
        <button type="button" className={classNames(ownAudio && 'is-ready')} onClick={chooser.open}>
          <BeatIcon name={ownAudio ? 'check' : 'upload'} />
          {t(ownAudio ? 'audio_ok' : 'import_audio')}
        </button>
        <button
          type="button"
          className={classNames(usesOwnLyrics && 'is-ready')}
          onClick={() => setEditing(true)}
        >
          <BeatIcon name={usesOwnLyrics ? 'check' : 'text'} />
          {t(usesOwnLyrics ? 'lyrics_ok' : 'lyrics')}
        </button>
      </div>
      <input {...chooser.inputProps} />
      {editing && <LyricsEditor onClose={() => setEditing(false)} />}
    </section>
  );
}

export function HomeScene({ platform }: { platform: PlatformList }) {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { practiceIndex, practiceLyrics } = useGameFields('practiceIndex', 'practiceLyrics');
  const isReady = useGameValue(canStart);
  const missing = useGameValue(missingHalf);
  return (
    <div className="beat-scene">
      <div className="beat-home">
        <h1 className="beat-title beat-brand">
          <span className="beat-logo">
            <BeatIcon name="beats" />
          </span>
          <span>
            {t('brand')}
            <em>{t('brand_em')}</em>
          </span>
        </h1>
        {game.fromJourney && <p className="beat-journey-hint">🎵 {t('journey_hint')}</p>}
        <section>
          <h2>{t('practice_tracks')}</h2>
          {PRACTICE_TRACKS.map(({ name }, index) => (
            <TrackRow
              key={name}
              title={name}
              lyrics={practiceLyrics}
              selected={index === practiceIndex}
              onSelect={() => selectPracticeTrack(game, index)}
            />
          ))}
        </section>
        <PlatformSongs {...platform} />
        <OwnTrack />
      </div>
      <footer className="beat-actions" data-bottom-bar>
        {missing && (
          <p className="beat-home-note" role="status">
            {t(missing)}
          </p>
        )}
        <BackButton className="button" fallback="/music-studio">
          {t('go_back')}
        </BackButton>
        <button
          type="button"
          className="button button--primary"
          disabled={!isReady}
          onClick={() => startGame(game)}
        >
          {t('start_game')}
        </button>
      </footer>
    </div>
  );
}
