import type { CropBox, CropPoint } from '@/features/particles/model/crop';
import type { ParticleParams, StageParams } from '@/features/particles/model/params';
import type { CropMask } from '@/features/particles/model/particleImage';
import { loadImageElement } from '@/lib/canvas/imageCanvas';
import { releaseUrl } from '@/lib/media/objectUrls';
import { buildCropMask, NO_CROP } from '@/services/vault/cropMask';
import { getImageCrop } from '@/services/vault/imageCrops';
import type { MemoItemMetadata } from '@/services/vault/model/vaultItem';
import { getVaultTextNote } from '@/services/vault/textNotes';
import { getVaultAudioAsset, getVaultAudioUrl } from '@/services/vault/vaultAudio';
import { getVaultImageAsset, getVaultImageUrl } from '@/services/vault/vaultImages';
import { getVaultItem } from '@/services/vault/vaultItems';

interface RestoredCrop extends CropMask {
  cropPoints: CropPoint[] | null;
}

interface RestoredAudio {
  /** May be an object URL, which the caller has to revoke. */
  audioUrl: string | null;
  audioMime: string | null;
  audioDurationMs: number | null;
}

export interface RestoredVaultItem extends RestoredCrop, RestoredAudio {
  itemId: string;
  module: string;
  title: string | null;
  createdAt: string;
  image: HTMLImageElement | null;
  imageAssetId: string | null;
  imageCropId: string | null;
  textNoteId: string | null;
  audioAssetId: string | null;
  particlePresetId: string | null;
  particleParams: Partial<ParticleParams> | null;
  globalParams: Partial<StageParams> | null;
  text: string | null;
  legacyCoverImage: string | null;
}

interface SizedImage {
  image: HTMLImageElement | null;
  width: number;
  height: number;
}

const loadImage = (url: string) => loadImageElement(url, 'image_load_failed');

async function restoreImage({
  image_asset_id: id,
  cover_image: cover,
}: MemoItemMetadata): Promise<SizedImage> {
  if (id) {
    try {
      const url = await getVaultImageUrl(id);
      const image = await loadImage(url).finally(() => releaseUrl(url));
      const asset = await getVaultImageAsset(id);
      return {
        image,
        width: asset?.width || image.naturalWidth,
        height: asset?.height || image.naturalHeight,
      };
    } catch (error) {
      console.warn('[vault-restore] load image asset failed:', error);
    }
  }
  const image = cover ? await loadImage(cover).catch(() => null) : null;
  return { image, width: image?.naturalWidth ?? 0, height: image?.naturalHeight ?? 0 };
}

/** Without the image's size no mask can be drawn, so only the stored box is used. */
function cropOf(cropPoints: CropPoint[], width: number, height: number, bbox: CropBox | null): RestoredCrop {
  if (!width || !height) return { cropPoints, maskCanvas: null, bbox: bbox ?? null };
  try {
    return { cropPoints, ...buildCropMask(width, height, cropPoints) };
  } catch (error) {
    console.warn('[vault-restore] load crop failed:', error);
    return { cropPoints, ...NO_CROP };
  }
}

async function restoreCrop(metadata: MemoItemMetadata, { width, height }: SizedImage): Promise<RestoredCrop> {
  const row = metadata.image_crop_id ? await getImageCrop(metadata.image_crop_id) : null;
  if (row?.polygon_points) {
    return cropOf(row.polygon_points, row.img_width || width, row.img_height || height, row.bbox);
  }
  const snapshot = metadata.crop_snapshot;
  if (snapshot?.points) {
    return cropOf(snapshot.points, snapshot.imgW || width, snapshot.imgH || height, snapshot.bbox);
  }
  return { cropPoints: null, maskCanvas: null, bbox: row?.bbox ?? null };
}

async function restoreAudio(metadata: MemoItemMetadata): Promise<RestoredAudio> {
  const { audio_asset_id: id, audio_url: audioUrl, mime_type: mime, duration_ms: durationMs } = metadata;
  if (id) {
    try {
      const url = await getVaultAudioUrl(id);
      const asset = await getVaultAudioAsset(id);
      return {
        audioUrl: url,
        audioMime: asset?.mime_type ?? null,
        audioDurationMs: asset?.duration_ms ?? null,
      };
    } catch (error) {
      console.warn('[vault-restore] load audio asset failed:', error);
    }
  }
  if (!audioUrl) return { audioUrl: null, audioMime: null, audioDurationMs: null };
  return { audioUrl, audioMime: mime ?? null, audioDurationMs: durationMs ?? null };
}

/**
 * Restores a memo from its stored parts. Each part falls back to a copy in the item itself, so this rejects
 * only if the item can't be read.
 */
export async function restoreVaultItem(itemId: string): Promise<RestoredVaultItem> {
  const item = await getVaultItem(itemId);
  if (!item) throw new Error(`item_not_found: ${itemId}`);
  const metadata = item.metadata ?? {};
  const sizedImage = await restoreImage(metadata);
  const crop = await restoreCrop(metadata, sizedImage);
  const note = metadata.text_note_id ? await getVaultTextNote(metadata.text_note_id) : null;
  const audio = await restoreAudio(metadata);
  return {
    itemId: item.id,
    module: item.module,
    title: item.title,
    createdAt: item.created_at,
    image: sizedImage.image,
    imageAssetId: metadata.image_asset_id ?? null,
    imageCropId: metadata.image_crop_id ?? null,
    textNoteId: metadata.text_note_id ?? null,
    audioAssetId: metadata.audio_asset_id ?? null,
    particlePresetId: metadata.particle_preset_id ?? null,
    particleParams: metadata.particle_params_snapshot ?? metadata.particle_params ?? null,
    globalParams: metadata.global_params ?? null,
    text: note?.body ?? (item.body || null),
    legacyCoverImage: metadata.cover_image ?? null,
    ...crop,
    ...audio,
  };
}
