import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { fallbackGradient } from '@/player/model/fallbackGradient';
import { resolveImageUrl } from '@/services/api/storageUrls';
import type { UserPlaylist } from '@/services/music/playlists';
import { savedMusicOptions } from '../music/songViews';
import type { VaultMusic } from '../music/useVaultMusic';
import { NameDialog } from '../NameDialog';
import type { OpenPublish } from '../overlay/usePublishTarget';
import { VaultTabs } from '../overlay/VaultTabs';
import { useFavoritePlayback } from './useFavoritePlayback';
import { useNewPlaylist } from './useNewPlaylist';
import type { VaultPlaylists } from './useVaultPlaylists';
import './PlaylistStrip.css';

const loadPlaylistSheet = () => import('@/features/playlists/PlaylistSheet');

const NAME_DIALOG_LEVEL = 350;
const TABS = [
  { id: 'mine', label: '我的歌单' },
  { id: 'favorite', label: '收藏歌单' },
] as const;

interface PlaylistStripProps {
  playlists: VaultPlaylists;
  music: VaultMusic;
  openPublish: OpenPublish;
  showToast: (text: string) => void;
}

/** The user's own playlists, which open in a sheet, and favourite ones, which play when tapped. */
export function PlaylistStrip({ playlists, music, openPublish, showToast }: PlaylistStripProps) {
  const { t } = useTranslation('memo');
  const { lists, tab, sheetId, setSheetId } = playlists;
  const { openingId, playFavoritePlaylist } = useFavoritePlayback(showToast);
  const draft = useNewPlaylist(playlists);
  const sheet = useLazyModule(loadPlaylistSheet, Boolean(sheetId));

  const { data, error, reload } = lists[tab];
  const cards =
    tab === 'mine'
      ? lists.mine.data?.map((playlist) => (
          <PlaylistCard
            key={playlist.id}
            kind="playlist"
            playlist={playlist}
            onClick={() => setSheetId(playlist.id)}
          />
        ))
      : lists.favorite.data?.map((playlist) => (
          <PlaylistCard
            key={playlist.id}
            kind="published-playlist"
            playlist={playlist}
            disabled={openingId === playlist.id}
            onClick={() => playFavoritePlaylist(playlist)}
          />
        ));

  return (
    <div className="vault-playlists">
      <div className="vault-toolbar">
        <VaultTabs label="歌单分类" tabs={TABS} current={tab} onChoose={playlists.chooseTab} />
        <button
          type="button"
          className="vault-text-button"
          disabled={draft.creating}
          onClick={() => playlists.setNaming(true)}
        >
          {t(draft.creating ? 'vault.creating' : 'vault.create_playlist')}
        </button>
      </div>
      {cards && cards.length > 0 && (
        <div {...mouseScroll} className="vault-playlist-row">
          {cards}
        </div>
      )}
      {cards?.length === 0 && tab === 'favorite' && <p className="vault-note">暂无收藏歌单</p>}
      {!data && error !== null && <LoadFailed small onRetry={reload} />}

      {playlists.isNaming && (
        <NameDialog
          title={t('vault.new_playlist')}
          description={t('vault.playlist_name_desc')}
          placeholder={t('vault.playlist_name_placeholder')}
          name={draft.name}
          cancelLabel={t('vault.cancel')}
          submitLabel={t(draft.creating ? 'vault.creating' : 'vault.confirm_create')}
          canSubmit={draft.canCreate}
          error={draft.error}
          busy={draft.creating}
          level={NAME_DIALOG_LEVEL}
          onChange={draft.setName}
          onSubmit={draft.createVaultPlaylist}
          onClose={draft.close}
        />
      )}
      {sheetId && sheet && (
        <sheet.PlaylistSheet
          playlistId={sheetId}
          savedMusic={savedMusicOptions(music.items)}
          reloadSavedMusic={() => music.list.reload({ silent: true })}
          onClose={() => setSheetId(null)}
          onOpenPublish={() => {
            setSheetId(null);
            openPublish('playlist', sheetId);
          }}
        />
      )}
    </div>
  );
}

interface PlaylistCardProps {
  /** The prefix of the cover's cache key. */
  kind: 'playlist' | 'published-playlist';
  playlist: Pick<UserPlaylist, 'id' | 'name' | 'cover_url' | 'song_count'>;
  disabled?: boolean;
  onClick: () => void;
}

function PlaylistCard({ kind, playlist, disabled, onClick }: PlaylistCardProps) {
  const { t } = useTranslation('memo');
  const name = playlist.name || t('vault.unnamed_playlist');
  const coverUrl = resolveImageUrl(playlist.cover_url);
  return (
    <button type="button" className="vault-playlist-card" title={name} disabled={disabled} onClick={onClick}>
      <span
        className="vault-playlist-cover"
        aria-hidden="true"
        style={coverUrl ? undefined : { background: fallbackGradient(playlist.name) }}
      >
        {coverUrl ? (
          <CachedImage cacheKey={`${kind}:${playlist.id}:cover`} cacheMode="local-first" src={coverUrl} />
        ) : (
          '♪'
        )}
      </span>
      <strong dir="auto">{name}</strong>
      <small>{t('vault.song_count', { count: playlist.song_count ?? 0 })}</small>
    </button>
  );
}
