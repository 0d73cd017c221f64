import { useState } from 'react';
import type { Track } from '@/player/model/track';
import { resolveAvatarUrl, resolveImageUrl } from '@/services/api/storageUrls';
import {
  getPublishedPlaylist,
  type PlaylistDetail,
  type PlaylistSummary,
  recordPlaylistPlay,
} from '@/services/music/playlists';
import { trackFromFavoriteSong } from '@/services/music/tracks/songRows';
import { UNTITLED_SONG } from '@/services/vault/model/musicItem';
import { useMusicPlayerControls } from '@/state/playerControls';

/** For a song without its own publisher, the playlist's publisher is shown. */
const playableTracks = (playlist: PlaylistDetail): Track[] =>
  playlist.songs
    .filter((song) => song.audio_url)
    .map((song) =>
      trackFromFavoriteSong({
        ...song,
        title: song.title || UNTITLED_SONG,
        cover_image: resolveImageUrl(song.cover_image),
        publisher_name: song.publisher_name || playlist.publisher_name,
        publisher_avatar: resolveAvatarUrl(song.publisher_avatar || playlist.publisher_avatar),
      }),
    );

/** Plays favourite playlists. Only one can be loading at a time. */
export function useFavoritePlayback(showToast: (text: string) => void) {
  const { playPlaylist } = useMusicPlayerControls();
  const [openingId, setOpeningId] = useState<string | null>(null);

  async function play(id: string): Promise<string> {
    const playlist = await getPublishedPlaylist(id);
    const tracks = playableTracks(playlist);
    if (tracks.length === 0) return '收藏歌单暂无可播放歌曲';
    const name = playlist.name || '收藏歌单';
    await playPlaylist({ id, name, kind: 'favorite', tracks }, 0);
    void recordPlaylistPlay(id);
    return `已加入播放列表：${name}`;
  }

  async function playFavoritePlaylist({ id }: PlaylistSummary): Promise<void> {
    if (openingId) return;
    setOpeningId(id);
    try {
      showToast(await play(id));
    } catch (error) {
      console.warn('[CreativeVault] 打开收藏歌单失败', error);
      showToast('打开收藏歌单失败');
    }
    setOpeningId(null);
  }

  return { openingId, playFavoritePlaylist };
}
