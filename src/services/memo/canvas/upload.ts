import { isPolygon } from '@/features/particles/model/crop';
import { singleFlight } from '@/lib/async/singleFlight';
import { resolveAuthIdentity, restDelete, restInsert, restSelect } from '@/services/api/backendRest';
import { insertImageCrop } from '@/services/vault/imageCrops';
import { uploadVaultImageAsset } from '@/services/vault/vaultImages';
import { canvasBlobs } from './blobCache';
import {
  CANVAS_TABLE,
  type CanvasImageMeta,
  type CanvasImageRow,
  type CanvasRecords,
  currentCanvasRecords,
} from './records';

interface ImageBytes {
  blob: Blob;
  mime: string;
  sourceHash?: string | null;
}

type AssetIds = Pick<CanvasImageRow, 'image_asset_id' | 'image_crop_id'>;

const DUPLICATE_ROW = /^pg_insert_409:.*23505/s;

async function uploadCrop(record: CanvasImageMeta, imageAssetId: string): Promise<string | null> {
  const { imageCropId, cropPoints: polygonPoints, cropBBox: bbox, imgWidth, imgHeight } = record;
  if (imageCropId || !isPolygon(polygonPoints)) return imageCropId;
  try {
    return (await insertImageCrop({ imageAssetId, polygonPoints, bbox, imgWidth, imgHeight })).id;
  } catch (error) {
    console.warn('[canvas-store] uploadToCloud: crop insert failed:', error);
    return null;
  }
}

/** A duplicate means that an earlier attempt wrote the row and lost its answer. */
async function insertOrFindRow(userId: string, record: CanvasImageMeta, ids: AssetIds): Promise<AssetIds> {
  const { id, params, sortOrder } = record;
  try {
    await restInsert(CANVAS_TABLE, {
      id,
      user_id: userId,
      ...ids,
      particle_params: params,
      sort_order: sortOrder,
    });
    return ids;
  } catch (error) {
    if (!(error instanceof Error && DUPLICATE_ROW.test(error.message))) throw error;
    return restSelect<AssetIds>(CANVAS_TABLE, {
      select: 'image_asset_id,image_crop_id',
      filters: { id: `eq.${id}` },
      single: true,
    });
  }
}

export const deleteCanvasRow = (id: string): Promise<void> =>
  restDelete(CANVAS_TABLE, { id: `eq.${id}` }).catch((error) =>
    console.warn('[canvas-store] removeCanvasImage cloud delete failed:', error),
  );

const runningUploads = new Map<string, Promise<void>>();

/** Mirrors a record to the server. Whoever asks while its upload runs waits for that one. */
export function uploadToCloud(
  records: CanvasRecords,
  record: CanvasImageMeta,
  bytes: ImageBytes,
): Promise<void> {
  return singleFlight(runningUploads, record.id, async () => {
    const identity = await resolveAuthIdentity();
    if (!identity || !records.isOwnerSignedIn()) return;
    const asset = await uploadVaultImageAsset({
      blob: bytes.blob,
      mimeType: bytes.mime,
      sourceHash: bytes.sourceHash,
      width: record.imgWidth,
      height: record.imgHeight,
    });
    const ids = { image_asset_id: asset.id, image_crop_id: await uploadCrop(record, asset.id) };
    // The look may have been tuned during the upload, when there was no row to update yet.
    const row = await insertOrFindRow(identity.userId, records.find(record.id) ?? record, ids);
    const isStillWanted = records.patch(record.id, {
      imageAssetId: row.image_asset_id,
      imageCropId: row.image_crop_id,
      pendingSync: false,
    });
    if (!isStillWanted && records.isOwnerSignedIn()) await deleteCanvasRow(record.id);
  });
}

/** Tries every unfinished upload again; a record whose bytes are gone is given up. */
export async function retryPendingSync(): Promise<void> {
  const records = currentCanvasRecords();
  for (const { id } of records.read().filter(({ pendingSync }) => pendingSync)) {
    const blob = await canvasBlobs.get(id);
    const record = records.find(id);
    if (!record?.pendingSync || record.imageAssetId) continue;
    try {
      if (blob) await uploadToCloud(records, record, { blob, mime: blob.type || 'image/webp' });
      else records.patch(id, { pendingSync: false });
    } catch (error) {
      console.warn('[canvas-store] retryPendingSync failed for', id, error);
    }
  }
}
