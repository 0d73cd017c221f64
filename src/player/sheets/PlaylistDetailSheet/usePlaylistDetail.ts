/*
 * Supplies a playlist's detail with its loading and error state, and prefetches the first covers.
 * A cached copy suppresses the loading state but not the error of a failed refresh.
 */
import { useEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { errorText } from '@/services/api/errorText';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { prefetchThumbnails } from '@/services/media/thumbnailCache/prefetch';
import { coverCacheKey, coverThumbCacheKey, librarySongKeyBase } from '@/services/music/coverKeys';
import type { PlaylistSong } from '@/services/music/playlists';
import { loadDetail, type PlaylistSource, peekDetail, summaryOf } from './playlistSource';

const PREFETCHED_COVERS = 12;

/**
 * Returns a list so that `flatMap` drops songs without an id or a picture. The cache key follows
 * the picture chosen, which keeps a full cover from being stored as a thumbnail.
 */
function coverToPrefetch(song: PlaylistSong) {
  const base = librarySongKeyBase(song.music_id);
  const thumbnail = resolveImageUrl(song.cover_thumbnail);
  const src = thumbnail ?? resolveImageUrl(song.cover_image);
  return song.music_id && src
    ? [{ cacheKey: thumbnail ? coverThumbCacheKey(base) : coverCacheKey(base), src }]
    : [];
}

/**
 * The playlist with its songs: first a recent copy, then the server's version. The source must not change.
 */
export function usePlaylistDetail(source: PlaylistSource) {
  const [cached] = useState(() => peekDetail(source));
  const { data, error, loading, reload, setData } = useLatestLoad(summaryOf(source).id, () =>
    loadDetail(source),
  );
  const detail = data ?? cached;
  const songs = detail?.songs;

  useEffect(() => {
    // Cut after the songs without covers are dropped: if 3 of the first 12 have none, the next
    // songs fill up the 12.
    const covers = songs?.flatMap(coverToPrefetch).slice(0, PREFETCHED_COVERS);
    if (covers) void prefetchThumbnails(covers, { priority: 'visible' });
  }, [songs]);

  return {
    detail,
    loading: loading && !detail,
    error: error && !data ? errorText(error, '歌单详情加载失败') : '',

    reload,

    async ensureDetail() {
      // Loads only if there is neither loaded nor cached detail. A failure rejects to the caller
      // and leaves the data as it was.
      const loaded = detail ?? (await loadDetail(source));
      setData(() => loaded);
      return loaded;
    },
  };
}
