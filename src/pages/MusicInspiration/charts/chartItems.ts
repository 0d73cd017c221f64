import { asText, finiteNumber } from '@/lib/values';
import type { Track } from '@/player/model/track';
import { resolveAvatarUrl, resolveImageUrl } from '@/services/api/storageUrls';
import { imageCacheKey } from '@/services/media/thumbnailCache/sources';
import { coverCacheKey, coverThumbCacheKey, librarySongKeyBase } from '@/services/music/coverKeys';
import type { ChartItem } from '@/services/music/musicCharts';
import type { PlaylistSummary } from '@/services/music/playlists';
import { trackFromChartItem } from '@/services/music/tracks/songRows';

const ANONYMOUS = '匿名';
const PREFETCHED_ITEMS = 12;

export type ChartSong = ChartItem & {
  id: string;
  title?: string | null;
  audio_url?: string | null;
  cover_image_url?: string | null;
  cover_thumbnail_url?: string | null;
  publisher_name?: string | null;
};

export const isChartSong = (item: ChartItem): item is ChartSong => item.item_type === 'song';

export const chartSongToTrack = (song: ChartSong): Track => trackFromChartItem(song);

export const chartRowFields = (song: ChartSong) => ({
  title: song.title || 'VESARO Music',
  publisher: song.publisher_name || ANONYMOUS,
  coverUrl: resolveImageUrl(song.cover_thumbnail_url) || resolveImageUrl(song.cover_image_url),
});

export const playlistCoverKey = (id: string): string => coverCacheKey(`published-playlist:${id}`);

export function playlistSummaryOf(item: ChartItem): PlaylistSummary {
  const subscribers = finiteNumber(item.subscribe_count) ?? 0;
  return {
    id: asText(item.id),
    name: asText(item.name),
    cover_url: resolveImageUrl(item.cover_url) ?? null,
    description: asText(item.description),
    publisher_id: '',
    publisher_name: asText(item.publisher_name) || ANONYMOUS,
    publisher_avatar: resolveAvatarUrl(item.publisher_avatar) ?? '',
    play_count: finiteNumber(item.play_count) ?? 0,
    song_count: finiteNumber(item.song_count) ?? 0,
    subscribe_count: subscribers,
    favorite_count: subscribers,
    recommend_count: subscribers,
    share_count: 0,
    is_featured: false,
    sort_weight: 0,
    tags: [],
    published_at: '',
    created_at: '',
  };
}

function imagesOf(item: ChartItem): [cacheKey: string, src: string | undefined][] {
  if (!isChartSong(item)) return [[playlistCoverKey(asText(item.id)), resolveImageUrl(item.cover_url)]];
  const base = librarySongKeyBase(item.id);
  const thumbnail = resolveImageUrl(item.cover_thumbnail_url);
  const avatar = resolveAvatarUrl(item.publisher_avatar);
  return [
    thumbnail
      ? [coverThumbCacheKey(base), thumbnail]
      : [coverCacheKey(base), resolveImageUrl(item.cover_image_url)],
    [imageCacheKey('publisher-avatar', avatar ?? ''), avatar],
  ];
}

/** The images of the items that are seen first. */
export const chartPrefetchImages = (items: readonly ChartItem[]) =>
  items
    .slice(0, PREFETCHED_ITEMS)
    .flatMap(imagesOf)
    .flatMap(([cacheKey, src]) => (src ? { cacheKey, src } : []));
