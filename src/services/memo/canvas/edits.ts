import type { CropBox, CropPoint } from '@/features/particles/model/crop';
import type { ParticleParams } from '@/features/particles/model/params';
import { restUpdate } from '@/services/api/backendRest';
import { removeCachedVaultImage } from '@/services/vault/vaultImages';
import { canvasBlobs } from './blobCache';
import { CANVAS_TABLE, type CanvasImageMeta, currentCanvasRecords } from './records';
import { deleteCanvasRow, uploadToCloud } from './upload';

/** Changes of the memo canvas: on the device at once, on the server in the background. */

export interface NewCanvasImage {
  id: string;
  blob: Blob;
  width: number;
  height: number;
  mime: string;
  params: Partial<ParticleParams>;
  cropPoints?: CropPoint[] | null;
  cropBBox?: CropBox | null;
  sourceHash?: string | null;
}

const PARAMS_QUIET_MS = 2000;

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
    sortOrder: records.read().length,
    pendingSync: true,
    createdAt: new Date().toISOString(),
  };
  records.append(record);
  uploadToCloud(records, record, image).catch((error) =>
    console.warn('[canvas-store] addCanvasImage cloud upload failed:', error),
  );
  return record;
}

/** Kept here and not by the page, so that the last change is still sent after the page is left. */
const paramTimers = new Map<string, ReturnType<typeof setTimeout>>();

function flushParamUpdate(id: string, params: Partial<ParticleParams>): void {
  paramTimers.delete(id);
  restUpdate(
    CANVAS_TABLE,
    { id: `eq.${id}` },
    { particle_params: params, updated_at: new Date().toISOString() },
  ).catch((error) => console.warn('[canvas-store] flushParamUpdate failed:', error));
}

/** Does nothing for an id without a stored record. */
export function setCanvasImageParams(id: string, params: Partial<ParticleParams>): void {
  if (!currentCanvasRecords().patch(id, { params })) return;
  clearTimeout(paramTimers.get(id));
  paramTimers.set(
    id,
    setTimeout(() => flushParamUpdate(id, params), PARAMS_QUIET_MS),
  );
}

/** The asset and the crop stay in the vault: memos and image groups may point at them. */
export async function removeCanvasImage(id: string): Promise<void> {
  const records = currentCanvasRecords();
  const assetId = records.find(id)?.imageAssetId;
  records.remove(id);
  await Promise.all([canvasBlobs.remove(id), assetId && removeCachedVaultImage(assetId)]);
  if (assetId) void deleteCanvasRow(id);
}
