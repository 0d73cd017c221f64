import { asRecord, asText, finiteNumber, type JsonRecord, trimmedText } from '@/lib/values';

/** Finished MVs, or the clips that MV projects are cut from. */
export type MvVaultCategory = 'mv_works' | 'mv_materials';

export interface MvVaultItem {
  id: string;
  title: string;
  image_url: string;
  created_at: string;
  metadata: JsonRecord;
}

type WithMetadata = Pick<MvVaultItem, 'metadata'>;

const DEFAULT_ASPECT_RATIO = '9:16';

export const normalizeMvVaultItem = (row: JsonRecord): MvVaultItem => ({
  id: asText(row.id),
  title: asText(row.title),
  image_url: asText(row.image_url).trim(),
  created_at: asText(row.created_at).trim(),
  metadata: asRecord(row.metadata),
});

/** The first non-empty text of these metadata fields. */
export const mvText = ({ metadata }: WithMetadata, ...keys: string[]): string =>
  keys.map((key) => trimmedText(metadata[key])).find(Boolean) ?? '';

export const mvVideoUrl = (item: MvVaultItem): string => mvText(item, 'video_url');

export const isLyricsMv = (item: MvVaultItem): boolean =>
  mvText(item, 'mv_asset_type') === 'lyrics_video' || mvText(item, 'mv_module') === 'simple_lyrics_video';

const ownPoster = (item: MvVaultItem): string => mvText(item, 'poster_url', 'video_poster_url');

export const mvPosterUrl = (item: MvVaultItem): string =>
  ownPoster(item) || item.image_url || mvText(item, 'background_image_url');

/** For a lyrics MV a frame of the video is preferred, because its other images show only the background. */
export const mvCardPosterUrl = (item: MvVaultItem): string =>
  isLyricsMv(item) ? ownPoster(item) : mvPosterUrl(item);

export function mvAspectRatio(item: WithMetadata): string {
  const ratio = mvText(item, 'aspect_ratio');
  const isValid =
    /^\d+(?:\.\d+)?:\d+(?:\.\d+)?$/.test(ratio) && ratio.split(':').every((side) => Number(side) > 0);
  return isValid ? ratio : DEFAULT_ASPECT_RATIO;
}

export function mvPosterShape(item: WithMetadata): '4:3' | '3:4' {
  const [width = 0, height = 0] = mvAspectRatio(item).split(':').map(Number);
  return width >= height ? '4:3' : '3:4';
}

/** In whole seconds. Older items contain only the length of the selected part of the song. */
export function mvDurationSeconds({ metadata }: MvVaultItem): number | null {
  const seconds = finiteNumber(metadata.duration_seconds) ?? 0;
  if (seconds > 0) return Math.round(seconds);
  const startMs = finiteNumber(metadata.selection_start);
  const endMs = finiteNumber(metadata.selection_end);
  return startMs !== null && endMs !== null && endMs > startMs ? Math.round((endMs - startMs) / 1000) : null;
}
