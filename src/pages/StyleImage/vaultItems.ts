import { formatDay } from '@/lib/calendar/formatDay';
import { loadImageElement } from '@/lib/canvas/imageCanvas';
import { releaseUrl } from '@/lib/media/objectUrls';
import { getAccessTokenSnapshot } from '@/platform/storedSession';
import { getCachedResultImage } from '@/services/media/imageResultCache';
import {
  type ImagePage,
  type ImageSource,
  listGeneratedImages,
  listUploadedImages,
} from '@/services/vault/roleImages';
import { getVaultImageUrl } from '@/services/vault/vaultImages';
import { i18next } from '@/texts/setup';

export interface VaultPickerItem {
  id: string;
  source: ImageSource;
  title: string;
  created_at: string;
  /** Only for a generated image. */
  url?: string;
  thumbUrl?: string;
  /** Only for an uploaded image. */
  width?: number;
  height?: number;
}

const defaultTitle = (source: ImageSource, createdAt: string): string =>
  `${i18next.t(`vault_${source}`, { ns: 'styleImage' })} ${formatDay(createdAt)}`;

/** Contains only saved images, so a page may be empty although more follow. */
export async function fetchGeneratedItems(page: number): Promise<ImagePage<VaultPickerItem>> {
  if (!getAccessTokenSnapshot()) return { rows: [], hasMore: false };
  const { rows, hasMore } = await listGeneratedImages('all', page);
  const saved = rows.filter((image) => image.metadata.status === 'saved' && image.image_url);
  return {
    hasMore,
    rows: saved.map(({ id, title, created_at, image_url, metadata }) => ({
      id,
      source: 'generated',
      title: title || defaultTitle('generated', created_at),
      created_at,
      url: image_url,
      thumbUrl: metadata.thumb_url,
    })),
  };
}

export async function fetchUploadedItems(page: number): Promise<ImagePage<VaultPickerItem>> {
  const { rows, hasMore } = await listUploadedImages(page);
  return {
    hasMore,
    rows: rows.map(({ id, created_at, width, height }) => ({
      id,
      source: 'uploaded',
      title: defaultTitle('uploaded', created_at),
      created_at,
      width,
      height,
    })),
  };
}

/** May be an object URL, which the caller releases. */
export async function thumbnailUrlOf({ id, source, url, thumbUrl }: VaultPickerItem): Promise<string | null> {
  if (source === 'uploaded') return getVaultImageUrl(id);
  return thumbUrl || (await getCachedResultImage(id, url)) || url || null;
}

async function download(url: string | undefined): Promise<Blob> {
  const response = url ? await fetch(url) : null;
  if (!response?.ok) throw new Error('image_download_failed');
  return response.blob();
}

export async function loadVaultImage({ id, source, url }: VaultPickerItem): Promise<HTMLImageElement> {
  const stored = await (source === 'uploaded' ? getVaultImageUrl(id) : getCachedResultImage(id, url));
  try {
    return await loadImageElement(stored ?? (await download(url)), 'image_load_failed');
  } finally {
    releaseUrl(stored);
  }
}
