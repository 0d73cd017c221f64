/*
 * Derives facts about a work, such as its cover shape, library id and like count, from its columns
 * and its loosely typed metadata. The functions keep no state and accept null metadata.
 */
import { asText, finiteNumber, type JsonRecord, trimmedText } from '@/lib/values';
import { type ImageShape, imageShape } from './imageShape';

/** The fields of a published work that the functions below use. */
export interface WorkRecord {
  id: string;
  work_type: string;
  title: string | null;
  description: string | null;
  source_id: string | null;
  like_count?: number | null;
  metadata: JsonRecord | null;
}

export type CoverShape = ImageShape;

export const UNTITLED_WORK = 'VESARO Music';

const CLIP_ASSET_TYPES = ['storyboard_video_clip', 'vidu_generated_video', 'mv_material'];

/** The first of these metadata fields that contains a text. */
export const metadataText = ({ metadata }: WorkRecord, ...fields: string[]): string | undefined =>
  fields.map((field) => trimmedText(metadata?.[field])).find((text) => text !== null);

export const workCoverShape = (work: WorkRecord): CoverShape =>
  work.work_type === 'image' ? imageShape(work.metadata ?? {}) : 'square';

/**
 * An empty text falls through like null, so the work's own id is the last resort.
 */
export const workLibraryId = (work: WorkRecord): string =>
  work.source_id || metadataText(work, 'music_library_id', 'library_id') || work.id;

export const isLyricsVideo = ({ work_type, metadata }: WorkRecord): boolean =>
  work_type === 'mv' &&
  (metadata?.mv_asset_type === 'lyrics_video' || metadata?.mv_module === 'simple_lyrics_video');

/**
 * Only the first category with a text is compared: another value in vault_category hides a later
 * "mv_materials". The asset type can still make the work a clip.
 */
export const isMvClipWork = (work: WorkRecord): boolean =>
  metadataText(work, 'vault_category', 'publish_candidate_category', 'source_vault_category') ===
    'mv_materials' || CLIP_ASSET_TYPES.includes(asText(work.metadata?.mv_asset_type));

/**
 * A column of 0 is kept, because ?? skips only null and undefined. 3.7 gives 3, and -2 gives 0.
 */
export function workLikeCount({ like_count, metadata }: WorkRecord): number {
  const count = finiteNumber(like_count ?? metadata?.like_count ?? metadata?.music_like_count) ?? 0;
  return Math.max(0, Math.floor(count));
}
