import type { CropBox, CropPoint } from '@/features/particles/model/crop';
import type { ParticleParams } from '@/features/particles/model/params';
import { removeCachedVaultImage } from '@/services/vault/vaultImages';
import { canvasBlobs } from './blobCache';
import { type CanvasImageMeta, currentCanvasRecords } from './records';
import { syncCanvasNow, syncCanvasSoon } from './upload';

/** Changes of the memo canvas: on the device at once, on the server in the background. */

export interface NewCanvasImage {
  id: string;
  blob: Blob;
  width: number;
  height: number;
  params: Partial<ParticleParams>;
  cropPoints?: CropPoint[] | null;
  cropBBox?: CropBox | null;
  sourceHash?: string | null;
}

export async function addCanvasImage(image: NewCanvasImage): Promise<CanvasImageMeta> {
  const records = currentCanvasRecords();
  if (!records.hasOwner) throw new Error('unauthenticated');
  await canvasBlobs.put(image.id, image.blob);
  const record: CanvasImageMeta = {
    id: image.id,
    imageAssetId: null,
    imageCropId: null,
    params: image.params,
    cropPoints: image.cropPoints ?? null,
    cropBBox: image.cropBBox ?? null,
    imgWidth: image.width,
    imgHeight: image.height,
    sourceHash: image.sourceHash ?? null,
    sortOrder: records.read().length,
    pendingSync: true,
    createdAt: new Date().toISOString(),
  };
  records.append(record);
  void syncCanvasNow();
  return record;
}

/** Ignores ids without a stored record. */
export function setCanvasImageParams(id: string, params: Partial<ParticleParams>): void {
  if (currentCanvasRecords().patch(id, { params, paramsUnsent: true })) syncCanvasSoon();
}

/** The asset and the crop stay in the vault, because memos and image groups may refer to them. */
export async function removeCanvasImage(id: string): Promise<void> {
  const records = currentCanvasRecords();
  const record = records.find(id);
  if (!record) return;
  records.remove(id);
  void syncCanvasNow();
  const { imageAssetId } = record;
  await Promise.all([canvasBlobs.remove(id), imageAssetId && removeCachedVaultImage(imageAssetId)]);
}
