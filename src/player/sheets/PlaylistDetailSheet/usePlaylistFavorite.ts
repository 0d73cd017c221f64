/*
 * Loads whether a work or a published playlist is favourited, and toggles that on request. The
 * loaded state is used until the first toggle succeeds; from then on the server's reply to the
 * latest toggle takes its place. Each toggle runs one of two paths, and both report the reply to
 * the caller and resolve to the text of the toast. Only the published path also changes the
 * player's queues and notifies other listeners.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { succeeds } from '@/lib/async/succeeds';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import {
  emitFavoritePlaylistsChanged,
  isPlaylistFavorited,
  type PlaylistDetail,
  type PlaylistSummary,
  setPlaylistFavorited,
} from '@/services/music/playlists';
import { getWorkInteractionStatus, setWorkInteraction } from '@/services/works/workInteractions';
import { useMusicPlayerControls } from '@/state/playerControls';
import { type PlaylistSource, playableTracks, summaryOf } from './playlistSource';

interface Favorite {
  favorited: boolean;
  count?: number;
}

interface Options {
  source: PlaylistSource;
  /** Provides the count until the server has returned a newer one. */
  playlist: PlaylistSummary;
  /**
   * Called only after a published playlist has been favourited, since only then are its songs
   * needed for a queue.
   */
  ensureDetail: () => Promise<PlaylistDetail>;
  showToast: (message: string) => void;
  onFavoriteChange?: (favorited: boolean, count: number) => void;
}

const collect = (targetType: 'profile_work' | 'playlist_library', targetId: string) =>
  ({ interactionType: 'collect', targetType, targetId }) as const;

async function loadFavorite(source: PlaylistSource): Promise<Favorite> {
  // This branch gives no count, so the hook falls back to the one in the playlist summary.
  if (source.kind === 'published') return { favorited: await isPlaylistFavorited(source.summary.id) };
  const { active, interactionCount } = await getWorkInteractionStatus(
    collect('profile_work', source.work.id),
  );
  return { favorited: active, count: interactionCount };
}

/**
 * Adds a work to the user's collection, or a library playlist to the favourites and so to
 * the player's queues.
 */
export function usePlaylistFavorite({
  source,
  playlist,
  ensureDetail,
  showToast,
  onFavoriteChange,
}: Options) {
  const { t } = useTranslation('inspiration');
  const { upsertQueue, removeQueue } = useMusicPlayerControls();
  const { id } = summaryOf(source);
  const loaded = useLatestLoad(id, () => loadFavorite(source)).data;
  const [changed, setChanged] = useState<Favorite>();
  const [busy, setBusy] = useState(false);
  // A toggle's result outranks the loaded state, so a load that finishes late can't undo what the
  // user has just done.
  const state = changed ?? loaded;
  // Counts as not favourited until the state is loaded, so a press before that asks for a
  // favourite.
  const favorited = state?.favorited ?? false;

  function showChange(isFavorite: boolean, count: number): void {
    setChanged({ favorited: isFavorite, count });
    onFavoriteChange?.(isFavorite, count);
  }

  async function toggleWork(): Promise<string> {
    // Sends the wanted state rather than a "flip" command. If an answer is lost, the state here is
    // unchanged and the next press repeats the same request.
    const reply = await setWorkInteraction({ ...collect('profile_work', id), enabled: !favorited });
    showChange(reply.active, reply.interactionCount);
    return reply.active ? '已收藏' : '已取消收藏';
  }

  async function togglePublished(): Promise<string> {
    const reply = await setPlaylistFavorited(id, !favorited);
    showChange(reply.favorited, reply.favorite_count);
    emitFavoritePlaylistsChanged({ id, favorited: reply.favorited });
    // Not awaited, so this second record neither delays the toast nor changes its text.
    void succeeds(setWorkInteraction({ ...collect('playlist_library', id), enabled: reply.favorited }));
    if (!reply.favorited) {
      await removeQueue(id);
      return t('toastPlaylistUnfavorited');
    }
    const detail = await ensureDetail();
    const tracks = playableTracks(detail);
    // A playlist without playable songs is still favourited, but gets no queue.
    if (tracks.length > 0)
      upsertQueue({ id: detail.id, name: detail.name || '收藏歌单', kind: 'favorite', tracks });
    return t('toastPlaylistFavorited');
  }

  return {
    favorited,
    busy,
    count: state?.count ?? playlist.favorite_count ?? playlist.subscribe_count ?? 0,

    async toggle(): Promise<void> {
      if (busy) return;
      setBusy(true);
      const change = source.kind === 'work' ? toggleWork() : togglePublished();
      // The catch turns a failure into toast text, so the line that clears busy is reached either
      // way.
      showToast(await change.catch(() => t('toastActionFailed')));
      setBusy(false);
    },
  };
}
