import { useEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { takePlaylistToReopen } from '@/services/media/coverHandOff';
import {
  FAVORITE_PLAYLISTS_CHANGED_EVENT,
  listFavoritePlaylists,
  listMyPlaylists,
} from '@/services/music/playlists';
import { useAuth } from '@/state/auth';
import { useOpeningScope } from '../overlay/useOpeningScope';

const FAVORITES_PAGE_SIZE = 100;

export type PlaylistTab = 'mine' | 'favorite';
export type VaultPlaylists = ReturnType<typeof useVaultPlaylists>;

/** A list that is kept between openings, and through failed reloads. */
function useKeptList<Item>(scope: string | null, load: () => Promise<Item[]>, warning: string) {
  const { data = [], error, reload } = useLatestLoad(scope, load);
  useEffect(() => {
    if (error) console.warn(`[CreativeVault] ${warning}`, error);
  }, [error, warning]);
  return [data, reload] as const;
}

/** The user's own and favourite playlists, and what is open of them. */
export function useVaultPlaylists(isOpen: boolean) {
  const { user } = useAuth();
  const scope = useOpeningScope(isOpen) && user ? user.id : null;
  const [mine, reloadMyPlaylists] = useKeptList(scope, listMyPlaylists, '加载歌单失败');
  const [favorites, reloadFavoritePlaylists] = useKeptList(
    scope,
    async () => (await listFavoritePlaylists({ pageSize: FAVORITES_PAGE_SIZE })).data,
    '加载收藏歌单失败',
  );
  const [tab, setTab] = useState<PlaylistTab>('mine');
  const [sheetId, setSheetId] = useState<string | null>(null);
  const [isNaming, setNaming] = useState(false);

  useEffect(() => {
    if (!isOpen) return;
    const reloadFavorites = () => void reloadFavoritePlaylists();
    void reloadMyPlaylists();
    reloadFavorites();
    const reopenedId = takePlaylistToReopen();
    if (reopenedId) setSheetId(reopenedId);
    window.addEventListener(FAVORITE_PLAYLISTS_CHANGED_EVENT, reloadFavorites);
    return () => window.removeEventListener(FAVORITE_PLAYLISTS_CHANGED_EVENT, reloadFavorites);
  }, [isOpen, reloadMyPlaylists, reloadFavoritePlaylists]);

  function chooseTab(chosen: PlaylistTab): void {
    setTab(chosen);
    if (chosen === 'favorite') void reloadFavoritePlaylists();
  }

  return { mine, favorites, reloadMyPlaylists, tab, chooseTab, sheetId, setSheetId, isNaming, setNaming };
}
