/*
 * Uploads a memo with its picture and its text or recording. The assets go first and the row last,
 * because the row's metadata holds their ids. The diary and the voice path share the steps for the
 * image and the crop, and the crop must come after the image, whose asset id it refers to. Both
 * steps write the new id into the `MemoImage`, so a second attempt with the same object skips what
 * is already stored.
 */
import { type CropBox, type CropPoint, isPolygon } from '@/features/particles/model/crop';
import type { ParticleParams, StageParams } from '@/features/particles/model/params';
import type { ParticleImage } from '@/features/particles/model/particleImage';
import { insertImageCrop } from '@/services/vault/imageCrops';
import type { MemoItemMetadata } from '@/services/vault/model/vaultItem';
import { saveVaultTextNote } from '@/services/vault/textNotes';
import { uploadVaultAudioAsset, type VaultAudioUpload } from '@/services/vault/vaultAudio';
import { uploadVaultImageAsset } from '@/services/vault/vaultImages';
import { putVaultMemo } from '@/services/vault/vaultItems';

/** A memo's picture, as it was when the memo was written. */
export interface MemoImage {
  /**
   * Without a blob and without a known asset id nothing is uploaded, and the memo is saved without
   * an image asset.
   */
  blob: Blob | null;
  width: number;
  height: number;
  sourceHash: string | null;
  /** The asset and the crop are reused where their ids are known. */
  imageAssetId: string | null;
  imageCropId: string | null;
  cropPoints: CropPoint[] | null;
  bbox: CropBox | null;
  params: Partial<ParticleParams>;
}

export interface MemoUpload {
  /** The id of the local entry. */
  id: string;
  title: string;
  /** When the memo was written, as ISO 8601. */
  createdAt?: string;
  /** Null when the canvas was empty. */
  image: MemoImage | null;
  globalParams: StageParams | null;
  coverDataUrl: string;
}

/** The ids of an uploaded memo's assets. */
export interface MemoIds {
  /**
   * Null if the memo has no picture, or if the picture had neither a blob nor a known id.
   */
  imageAssetId: string | null;
  /**
   * Null also when the outline is no polygon or, for a voice memo, when storing the crop failed.
   */
  imageCropId: string | null;
  audioAssetId?: string;
}

export const memoImageOf = ({ img, compressedBlob, ...image }: ParticleImage): MemoImage => ({
  blob: compressedBlob ?? null,
  width: img.naturalWidth,
  height: img.naturalHeight,
  sourceHash: image.sourceHash ?? null,
  imageAssetId: image.imageAssetId ?? null,
  imageCropId: image.imageCropId ?? null,
  cropPoints: image.cropPoints ?? null,
  bbox: image.bbox ?? null,
  params: image.params,
});

/** Also stores the id in `image`, so that a repeated upload reuses the asset. */
async function uploadImage(image: MemoImage | null): Promise<string | null> {
  if (!image) return null;
  const { blob, width, height, sourceHash } = image;
  if (!image.imageAssetId && blob) {
    const mimeType = blob.type || 'image/webp';
    // Set only once the upload has succeeded, so after a failure the next attempt sends the
    // picture again.
    image.imageAssetId = (await uploadVaultImageAsset({ blob, width, height, mimeType, sourceHash })).id;
  }
  return image.imageAssetId;
}

/**
 * Stores the crop once and keeps its id in `image`. It reads the asset id from there, so it
 * returns null unless `uploadImage` has found or set one.
 */
async function uploadCrop(image: MemoImage | null): Promise<string | null> {
  if (!image?.imageAssetId) return null;
  const { imageAssetId, cropPoints: polygonPoints, bbox, width: imgWidth, height: imgHeight } = image;
  if (!image.imageCropId && isPolygon(polygonPoints)) {
    const crop = await insertImageCrop({ imageAssetId, polygonPoints, bbox, imgWidth, imgHeight });
    image.imageCropId = crop.id;
  }
  return image.imageCropId;
}

function sharedMetadata({ image, globalParams, coverDataUrl }: MemoUpload, ids: MemoIds): MemoItemMetadata {
  // Spreading null adds no key: without an asset `image_asset_id` is absent, while `image_crop_id`
  // is still written as null.
  return {
    ...(ids.imageAssetId && { image_asset_id: ids.imageAssetId }),
    image_crop_id: ids.imageCropId,
    particle_preset_id: null,
    particle_params_snapshot: image?.params,
    global_params: globalParams,
    crop_snapshot: isPolygon(image?.cropPoints)
      ? { points: image.cropPoints, bbox: image.bbox, imgW: image.width, imgH: image.height }
      : null,
    cover_image: coverDataUrl,
  };
}

/**
 * `signal` is aborted at sign-out; otherwise the remaining steps could store the memo in the next account.
 */
export async function saveDiaryMemoToCloud(
  memo: MemoUpload,
  text: string,
  signal: AbortSignal,
): Promise<MemoIds> {
  const { id, title, image } = memo;
  const imageAssetId = await uploadImage(image);
  signal.throwIfAborted();
  const { id: textNoteId } = await saveVaultTextNote(text);
  // A crop that can't be stored fails the whole diary upload here, while the voice path goes on
  // without it.
  const ids = { imageAssetId, imageCropId: await uploadCrop(image) };
  // The last check before the row is written: a sign-out after this no longer stops the request.
  signal.throwIfAborted();
  await putVaultMemo(id, {
    module: 'diary',
    title: title || null,
    body: text || null,
    image_url: null,
    created_at: memo.createdAt,
    is_new: true,
    metadata: { ...sharedMetadata(memo, ids), audio_asset_id: null, text_note_id: textNoteId },
  });
  return ids;
}

/** A recording, or the id of its asset if it was uploaded before. */
type MemoRecording = VaultAudioUpload | (Omit<VaultAudioUpload, 'blob'> & { assetId: string });

export async function saveVoiceMemoToCloud(
  memo: MemoUpload,
  audio: MemoRecording,
  signal: AbortSignal,
): Promise<MemoIds> {
  const { id, title, image } = memo;
  const imageAssetId = await uploadImage(image);
  signal.throwIfAborted();
  const audioAssetId = 'assetId' in audio ? audio.assetId : (await uploadVaultAudioAsset(audio)).id;
  // The outline isn't lost without the crop row, because `sharedMetadata` also puts the polygon,
  // its box and the image size into `crop_snapshot`.
  const imageCropId = await uploadCrop(image).catch((error) => {
    console.warn('[voice-upload] crop asset insert failed, using snapshot fallback', { error, imageAssetId });
    return null;
  });
  const ids = { imageAssetId, imageCropId, audioAssetId };
  signal.throwIfAborted();
  await putVaultMemo(id, {
    module: 'voice',
    title: title || null,
    body: null,
    image_url: null,
    created_at: memo.createdAt,
    is_new: true,
    metadata: {
      ...sharedMetadata(memo, ids),
      audio_asset_id: audioAssetId,
      text_note_id: null,
      duration_ms: audio.durationMs,
      mime_type: audio.mimeType,
      bitrate: audio.bitrate ?? null,
    },
  });
  return ids;
}
