import { useEffect, useState } from 'react';
import { takePlaylistToReopen } from '@/services/media/coverHandOff';
import {
  FAVORITE_PLAYLISTS_CHANGED_EVENT,
  listFavoritePlaylists,
  listMyPlaylists,
  onPlaylistChange,
} from '@/services/music/playlists';
import { useOpeningLoad } from '../overlay/useOpeningLoad';

const FAVORITES_PAGE_SIZE = 100;

export type PlaylistTab = 'mine' | 'favorite';
export type VaultPlaylists = ReturnType<typeof useVaultPlaylists>;

function useWarning(text: string, error: unknown): void {
  useEffect(() => {
    if (error) console.warn(`[CreativeVault] ${text}`, error);
  }, [text, error]);
}

const loadFavorites = async () => (await listFavoritePlaylists({ pageSize: FAVORITES_PAGE_SIZE })).data;

/** The user's own and favourite playlists, and the state of their tab and sheet. */
export function useVaultPlaylists(isOpen: boolean) {
  const mine = useOpeningLoad(isOpen, listMyPlaylists);
  const favorites = useOpeningLoad(isOpen, loadFavorites);
  useWarning('加载歌单失败', mine.error);
  useWarning('加载收藏歌单失败', favorites.error);
  const [tab, setTab] = useState<PlaylistTab>('mine');
  const [sheetId, setSheetId] = useState<string | null>(null);
  const [isNaming, setNaming] = useState(false);

  const { reload: reloadMine } = mine;
  useEffect(() => onPlaylistChange(() => void reloadMine({ silent: true })), [reloadMine]);

  const { reload: reloadFavorites } = favorites;
  useEffect(() => {
    if (!isOpen) return;
    const reloadQuietly = () => void reloadFavorites({ silent: true });
    const reopenedId = takePlaylistToReopen();
    if (reopenedId) setSheetId(reopenedId);
    window.addEventListener(FAVORITE_PLAYLISTS_CHANGED_EVENT, reloadQuietly);
    return () => window.removeEventListener(FAVORITE_PLAYLISTS_CHANGED_EVENT, reloadQuietly);
  }, [isOpen, reloadFavorites]);

  function chooseTab(chosen: PlaylistTab): void {
    setTab(chosen);
    if (chosen === 'favorite') void reloadFavorites({ silent: true });
  }

  return {
    lists: { mine, favorite: favorites },
    tab,
    chooseTab,
    sheetId,
    setSheetId,
    isNaming,
    setNaming,
  };
}
