/*
 * Stores lasso crops in their own table and reads them back by id, translating the input's field
 * names into column names.
 */
import type { CropBox, CropPoint } from '@/features/particles/model/crop';
import { findById, insertRow, requireProfileId } from './rows';

/** A lasso crop of a vault image. */
export interface ImageCrop {
  id: string;
  user_id: string;
  image_asset_id: string;
  polygon_points: CropPoint[];
  bbox: CropBox | null;
  /** The size of the image that the points refer to. */
  img_width: number | null;
  img_height: number | null;
  name: string | null;
}

export interface ImageCropInput {
  imageAssetId: string;
  polygonPoints: CropPoint[];
  bbox: CropBox | null;
  imgWidth: number;
  imgHeight: number;
  name?: string | null;
}

const TABLE = 'vault_image_crops';

/**
 * Rejects with "unauthenticated" before any insert if there is no profile. Equal crops aren't
 * looked up first.
 */
export async function insertImageCrop(crop: ImageCropInput): Promise<ImageCrop> {
  return insertRow(TABLE, {
    user_id: await requireProfileId(),
    image_asset_id: crop.imageAssetId,
    polygon_points: crop.polygonPoints,
    bbox: crop.bbox,
    img_width: crop.imgWidth,
    img_height: crop.imgHeight,
    name: crop.name ?? null,
  });
}

/**
 * Null can also mean a failed read, so it doesn't prove that the crop was deleted.
 */
export const getImageCrop = (id: string): Promise<ImageCrop | null> => findById(TABLE, id);
