import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import type { PlaylistSummary } from '@/services/music/playlists';
import type { CachedList } from '../useCachedList';
import { playlistCoverKey } from './chartItems';
import './FeaturedPlaylists.css';

const STAGGER_MS = 60;

interface FeaturedPlaylistsProps {
  list: CachedList<PlaylistSummary>;
  onOpen: (playlist: PlaylistSummary) => void;
}

export function FeaturedPlaylists({ list, onOpen }: FeaturedPlaylistsProps) {
  const { t } = useTranslation('inspiration');
  const { items: playlists, hasFailed, reload } = list;
  if (!playlists && hasFailed) return <LoadFailed small onRetry={reload} />;
  if (!playlists?.length)
    return <p className="insp-notice">{t(playlists ? 'emptyPlaylists' : 'loadingText')}</p>;
  return (
    <div {...mouseScroll} className="insp-playlists">
      {playlists.map((playlist, index) => (
        <button
          key={playlist.id}
          type="button"
          className="insp-playlist insp-fade-in"
          style={{ animationDelay: `${index * STAGGER_MS}ms` }}
          onClick={() => onOpen(playlist)}
        >
          <span className="insp-cover">
            <CachedImage
              cacheKey={playlistCoverKey(playlist.id)}
              src={playlist.cover_url}
              cacheMode="local-first"
            />
          </span>
          <span className="insp-one-line">{playlist.name || '未命名歌单'}</span>
        </button>
      ))}
    </div>
  );
}
