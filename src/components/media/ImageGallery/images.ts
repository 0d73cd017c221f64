import type { GeneratedImage, ImageScope, ImageSource } from '@/services/vault/roleImages';

/** An image of either source, in the form that the grid shows. */
export interface GalleryImage {
  /** Unique in the grid, because both sources may use the same id. */
  key: string;
  source: ImageSource;
  id: string;
  createdAt: string;
  isMv: boolean;
  /** The following fields exist only for generated images. */
  title?: string;
  directUrl?: string;
  thumbUrl?: string;
  status?: string;
  expiresAt?: string;
}

export const imageFilters = {
  all: '全部',
  generated: '生成图片',
  uploaded: '上传图片',
  saved: '已入库',
  pending: '24h有效',
} as const;

export type ImageFilter = keyof typeof imageFilters;

export const isPending = (image: GalleryImage): boolean =>
  image.source === 'generated' && image.status === 'pending';

const isSaved = (image: GalleryImage): boolean => image.source === 'uploaded' || image.status === 'saved';

/** Whether the image may be passed to another page. A pending image would soon be deleted there. */
export const isSelectable = isSaved;

function fromGenerated({ id, title, image_url, created_at, metadata }: GeneratedImage): GalleryImage {
  return {
    key: `gen-${id}`,
    source: 'generated',
    id,
    createdAt: created_at,
    isMv: metadata.vault_section === 'mv' || metadata.mv_module === 'mv_video',
    title,
    directUrl: image_url,
    thumbUrl: metadata.thumb_url,
    status: metadata.status,
    expiresAt: metadata.expires_at,
  };
}

const fromUploaded = ({ id, created_at }: UploadedRow): GalleryImage => ({
  key: `up-${id}`,
  source: 'uploaded',
  id,
  createdAt: created_at,
  isMv: false,
});

interface UploadedRow {
  id: string;
  created_at: string;
}

interface MergeOptions {
  scope: ImageScope;
  prioritizeMv: boolean;
  now: number;
}

/** Both sources in one list, newest first. */
export function mergeImages(
  generated: GeneratedImage[],
  uploaded: UploadedRow[],
  { scope, prioritizeMv, now }: MergeOptions,
): GalleryImage[] {
  const inScope = generated.map(fromGenerated).filter((image) => {
    if (scope !== 'all' && image.isMv !== (scope === 'mv')) return false;
    return !isPending(image) || !image.expiresAt || Date.parse(image.expiresAt) > now;
  });
  const images = scope === 'mv' ? inScope : [...inScope, ...uploaded.map(fromUploaded)];
  const time = new Map(images.map((image) => [image, Date.parse(image.createdAt) || 0]));
  return images.sort((a, b) => {
    if (prioritizeMv && a.isMv !== b.isMv) return a.isMv ? -1 : 1;
    return time.get(b)! - time.get(a)!;
  });
}

const filterRules: Record<ImageFilter, (image: GalleryImage) => boolean> = {
  all: () => true,
  generated: (image) => image.source === 'generated',
  uploaded: (image) => image.source === 'uploaded',
  saved: isSaved,
  pending: isPending,
};

export const filterImages = (
  images: GalleryImage[],
  filter: ImageFilter,
  selecting: boolean,
): GalleryImage[] =>
  images.filter((image) => filterRules[filter](image) && (!selecting || isSelectable(image)));

export interface GalleryStats {
  total: number;
  /** Only the loaded images are counted. */
  hasMore?: boolean;
  pending: number;
  saved: number;
}

/** Uploaded images only count towards the total. */
export function galleryStats(images: GalleryImage[]): GalleryStats {
  const withStatus = (status: string) => images.filter((image) => image.status === status).length;
  return { total: images.length, pending: withStatus('pending'), saved: withStatus('saved') };
}

export function emptyText(scope: ImageScope, filter: ImageFilter, selecting: boolean): string {
  if (scope === 'mv') return '暂无图片素材';
  if (filter === 'generated') return selecting ? '暂无生成图片，请先生成图片' : '暂无生成图片';
  return filter === 'uploaded' ? '暂无上传图片' : '暂无图片';
}

/** A file name that is valid on every file system. */
export function imageFileName(id: string, type: string, given: string | null): string {
  const subtype = /^image\/([^;+]+)/.exec(type)?.[1] ?? 'png';
  const name = given ?? `vesaro-image-${id}.${subtype === 'jpeg' ? 'jpg' : subtype}`;
  return name.replace(/[\\/:*?"<>|]/g, '-');
}
