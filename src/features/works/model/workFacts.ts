import { asText, finiteNumber, type JsonRecord, trimmedText } from '@/lib/values';

/** The fields of a published work that these rules read. */
export interface WorkRecord {
  id: string;
  work_type: string;
  title: string | null;
  description: string | null;
  source_id: string | null;
  like_count?: number | null;
  metadata: JsonRecord | null;
}

export type CoverShape = 'landscape' | 'portrait' | 'square';

export const UNTITLED_WORK = 'VESARO Music';

const CLIP_ASSET_TYPES = ['storyboard_video_clip', 'vidu_generated_video', 'mv_material'];

/** The first of the metadata's fields that holds a text. */
export const metadataText = ({ metadata }: WorkRecord, ...fields: string[]): string | undefined =>
  fields.map((field) => trimmedText(metadata?.[field])).find((text) => text !== null);

const metadataSize = ({ metadata }: WorkRecord, ...fields: string[]): number =>
  fields.map((field) => finiteNumber(metadata?.[field]) ?? 0).find((size) => size > 0) ?? 0;

function shapeOf(width = 0, height = 0): CoverShape {
  if (width > height) return 'landscape';
  return height > width ? 'portrait' : 'square';
}

export function workCoverShape(work: WorkRecord): CoverShape {
  if (work.work_type !== 'image') return 'square';
  const ratio = /^([\d.]+)\s*:\s*([\d.]+)$/.exec(metadataText(work, 'aspect_ratio', 'aspectRatio') ?? '');
  const declared = shapeOf(Number(ratio?.[1]), Number(ratio?.[2]));
  if (declared !== 'square') return declared;
  return shapeOf(
    metadataSize(work, 'width', 'image_width', 'original_width', 'source_width'),
    metadataSize(work, 'height', 'image_height', 'original_height', 'source_height'),
  );
}

export const workLibraryId = (work: WorkRecord): string =>
  work.source_id || metadataText(work, 'music_library_id', 'library_id') || work.id;

export const isLyricsVideo = ({ work_type, metadata }: WorkRecord): boolean =>
  work_type === 'mv' &&
  (metadata?.mv_asset_type === 'lyrics_video' || metadata?.mv_module === 'simple_lyrics_video');

export const isMvClip = (work: WorkRecord): boolean =>
  metadataText(work, 'vault_category', 'publish_candidate_category', 'source_vault_category') ===
    'mv_materials' || CLIP_ASSET_TYPES.includes(asText(work.metadata?.mv_asset_type));

export function workLikeCount({ like_count, metadata }: WorkRecord): number {
  const count = finiteNumber(like_count ?? metadata?.like_count ?? metadata?.music_like_count) ?? 0;
  return Math.max(0, Math.floor(count));
}
