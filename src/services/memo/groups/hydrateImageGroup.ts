import type { ParticleImage } from '@/features/particles/model/particleImage';
import { loadImageElement } from '@/lib/canvas/imageCanvas';
import { buildCropMask } from '@/services/vault/cropMask';
import { getImageCrop } from '@/services/vault/imageCrops';
import { getVaultImageSource } from '@/services/vault/vaultImages';
import type { ImageGroup, ImageGroupItem } from '../model/imageGroup';

async function cropOf({ cropPoints, cropBBox, imageCropId }: ImageGroupItem) {
  const isComplete = cropPoints && cropBBox;
  const row = !isComplete && imageCropId ? await getImageCrop(imageCropId).catch(() => null) : null;
  return { cropPoints: row?.polygon_points ?? cropPoints, bbox: row?.bbox ?? cropBBox };
}

async function hydrateItem(item: ImageGroupItem): Promise<ParticleImage> {
  const source = await getVaultImageSource(item.imageAssetId);
  const img = await loadImageElement(source, 'image_group_asset_load_failed');
  const { cropPoints, bbox } = await cropOf(item);
  const mask = buildCropMask(img.naturalWidth, img.naturalHeight, cropPoints);
  return {
    img,
    maskCanvas: mask.maskCanvas,
    bbox: bbox ?? mask.bbox,
    cropPoints,
    compressedBlob: source instanceof Blob ? source : null,
    imageAssetId: item.imageAssetId,
    imageCropId: item.imageCropId,
    sourceHash: null,
    params: item.particleParams,
  };
}

/** The group's images, ready for the stage. Rejects if one of them can't be loaded. */
export async function hydrateImageGroup({ items }: ImageGroup): Promise<ParticleImage[]> {
  const images: ParticleImage[] = [];
  for (const item of items) images.push(await hydrateItem(item));
  return images;
}
