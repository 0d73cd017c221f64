import { useTranslation } from 'react-i18next';
import { useMusicPlayerControls } from '@/state/playerControls';
import { SongCover } from './songCard/SongCover';
import { type SongActions, SongMenu } from './songCard/SongMenu';
import type { VaultSong } from './songCard/song';
import { formatCardDuration, songTagLine } from './songCard/songTexts';
import './VaultSongCard.css';

export interface VaultSongCardProps extends VaultSong, SongActions {
  /** Shows the menu with save, publish, rename, download and delete. */
  showSettings?: boolean;
  onDetailClick?: () => void;
}

const BADGES = { pending: '24h有效', saved: '已入库', published: '已发布', collected: '已收藏' };

function stateOf({ isSaved, published, isFromLibrary }: VaultSong): keyof typeof BADGES {
  if (isFromLibrary) return 'collected';
  if (published) return 'published';
  return isSaved ? 'saved' : 'pending';
}

/**
 * One of the user's songs in a list. It plays the song, and shows whether it is temporary,
 * saved, published or somebody else's.
 */
export function VaultSongCard({ showSettings = false, onDetailClick, ...song }: VaultSongCardProps) {
  const { t, i18n } = useTranslation('memo');
  const { track } = useMusicPlayerControls();
  const state = stateOf(song);
  const duration = formatCardDuration(song.durationMs);

  const texts = (
    <>
      <span className="song-card-title" dir="auto">
        {song.title}
      </span>
      <span className="song-card-tags">{songTagLine(song, i18n.language) || t('vault.song.unlabeled')}</span>
    </>
  );
  return (
    <article className="song-card" aria-label={song.title} aria-current={track?.id === song.id}>
      <SongCover key={`${song.coverThumbnail} ${song.coverImage}`} song={song} />
      {onDetailClick ? (
        <button type="button" className="song-card-texts" onClick={onDetailClick}>
          {texts}
        </button>
      ) : (
        <div className="song-card-texts">{texts}</div>
      )}
      <div className="song-card-facts">
        <span className="song-card-badge" data-state={state}>
          {BADGES[state]}
        </span>
        {duration && <span className="song-card-duration">{duration}</span>}
      </div>
      {showSettings && <SongMenu song={song} actions={song} />}
    </article>
  );
}
