/*
 * Describes saved groups of canvas images and reads a group's stage settings, with defaults for
 * what is missing.
 */
import type { CropBox, CropPoint } from '@/features/particles/model/crop';
import { defaultStageParams, type ParticleParams, type StageParams } from '@/features/particles/model/params';
import type { JsonRecord } from '@/lib/values';

export interface ImageGroupItem {
  id: string;
  imageAssetId: string;
  imageCropId: string | null;
  particleParams: Partial<ParticleParams>;
  cropPoints: CropPoint[] | null;
  cropBBox: CropBox | null;
  sortOrder: number;
}

/** A named selection of canvas images with their crops and looks. It is kept on the server only. */
export interface ImageGroup {
  id: string;
  name: string;
  globalParams: Partial<StageParams>;
  metadata: JsonRecord;
  items: ImageGroupItem[];
  createdAt: string;
  updatedAt: string | null;
}

export interface ImageGroupDraft {
  name: string;
  globalParams: StageParams;
  /**
   * Only the asset and the look are required. An `id` can't be given, and the other fields may be
   * left out.
   */
  items: (Pick<ImageGroupItem, 'imageAssetId' | 'particleParams'> & Partial<Omit<ImageGroupItem, 'id'>>)[];
}

/**
 * A stored 0 is kept, because `??` replaces only null and undefined. `Number` turns a value that
 * arrives as text, such as '0.5', into 0.5.
 */
export const stageParamsOf = (group: ImageGroup | undefined): StageParams => ({
  densityFalloff: Number(group?.globalParams.densityFalloff ?? defaultStageParams.densityFalloff),
  danceStrength: Number(group?.globalParams.danceStrength ?? defaultStageParams.danceStrength),
});
