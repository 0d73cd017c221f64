import { isPolygon } from '@/features/particles/model/crop';
import type { StageParams } from '@/features/particles/model/params';
import type { ParticleImage } from '@/features/particles/model/particleImage';
import { resolveBusinessUserId } from '@/services/api/backendRest';
import { insertImageCrop } from '@/services/vault/imageCrops';
import type { MemoItemMetadata } from '@/services/vault/model/vaultItem';
import { saveVaultTextNote } from '@/services/vault/textNotes';
import { uploadVaultAudioAsset, type VaultAudioUpload } from '@/services/vault/vaultAudio';
import { uploadVaultImageAsset } from '@/services/vault/vaultImages';
import { putVaultMemo } from '@/services/vault/vaultItems';

export interface MemoUpload {
  /** The id of the local entry. */
  itemId: string;
  title: string;
  /** Its asset and its crop are reused where it has their ids. */
  image: ParticleImage;
  globalParams: StageParams;
  coverDataUrl: string;
}

export interface ImageIds {
  imageAssetId: string;
  imageCropId: string | null;
}

type UploadResult<Ids> = ({ ok: true } & ImageIds & Ids) | { ok: false; error: string };

const messageOf = (error: unknown): string => (error instanceof Error && error.message) || 'unknown_error';

async function attempt<Ids>(upload: () => Promise<ImageIds & Ids>): Promise<UploadResult<Ids>> {
  try {
    if (!(await resolveBusinessUserId())) throw new Error('unauthenticated');
    return { ok: true, ...(await upload()) };
  } catch (error) {
    return { ok: false, error: messageOf(error) };
  }
}

async function imageAssetIdOf({
  imageAssetId,
  compressedBlob: blob,
  img,
  sourceHash,
}: ParticleImage): Promise<string> {
  if (imageAssetId) return imageAssetId;
  if (!blob) throw new Error('image_blob_unavailable');
  const size = { width: img.naturalWidth, height: img.naturalHeight };
  return (await uploadVaultImageAsset({ blob, ...size, mimeType: blob.type || 'image/webp', sourceHash })).id;
}

async function cropIdOf(
  { imageCropId, cropPoints, bbox, img }: ParticleImage,
  imageAssetId: string,
): Promise<string | null> {
  if (imageCropId || !isPolygon(cropPoints)) return imageCropId ?? null;
  const size = { imgWidth: img.naturalWidth, imgHeight: img.naturalHeight };
  return (await insertImageCrop({ imageAssetId, polygonPoints: cropPoints, bbox, ...size })).id;
}

function imageMetadata({ image, globalParams, coverDataUrl }: MemoUpload, ids: ImageIds): MemoItemMetadata {
  const { cropPoints: points, bbox, img, params } = image;
  return {
    image_asset_id: ids.imageAssetId,
    image_crop_id: ids.imageCropId,
    particle_preset_id: null,
    particle_params_snapshot: params,
    global_params: globalParams,
    crop_snapshot: isPolygon(points)
      ? { points, bbox, imgW: img.naturalWidth, imgH: img.naturalHeight }
      : null,
    cover_image: coverDataUrl,
  };
}

/** Never rejects. */
export const saveDiaryMemoToCloud = (memo: MemoUpload, text: string) =>
  attempt<{ textNoteId: string }>(async () => {
    const imageAssetId = await imageAssetIdOf(memo.image);
    const { id: textNoteId } = await saveVaultTextNote(text);
    const ids = { imageAssetId, imageCropId: await cropIdOf(memo.image, imageAssetId) };
    await putVaultMemo(memo.itemId, {
      module: 'diary',
      title: memo.title || null,
      body: text || null,
      image_url: null,
      metadata: { ...imageMetadata(memo, ids), audio_asset_id: null, text_note_id: textNoteId },
    });
    return { ...ids, textNoteId };
  });

/** Never rejects. */
export const saveVoiceMemoToCloud = (memo: MemoUpload, audio: VaultAudioUpload) =>
  attempt<{ audioAssetId: string }>(async () => {
    const imageAssetId = await imageAssetIdOf(memo.image);
    const { id: audioAssetId } = await uploadVaultAudioAsset(audio);
    const imageCropId = await cropIdOf(memo.image, imageAssetId).catch((error) => {
      console.warn('[voice-upload] crop asset insert failed, using snapshot fallback', {
        error: messageOf(error),
        imageAssetId,
      });
      return null;
    });
    await putVaultMemo(memo.itemId, {
      module: 'voice',
      title: memo.title || null,
      body: null,
      image_url: null,
      metadata: {
        ...imageMetadata(memo, { imageAssetId, imageCropId }),
        audio_asset_id: audioAssetId,
        text_note_id: null,
        duration_ms: audio.durationMs,
        mime_type: audio.mimeType,
        bitrate: audio.bitrate ?? null,
      },
    });
    return { imageAssetId, imageCropId, audioAssetId };
  });
