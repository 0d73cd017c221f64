/*
 * Brings the server in line with the stored canvas records and the remembered deletions. A change
 * is not queued by itself: each run reads both lists anew and derives from the flags `pendingSync`
 * and `paramsUnsent` what is left to send, so that a run can be repeated after a failure. A new
 * image goes up as asset, then crop, then row, since each step needs the ids of the one before;
 * its later `params` follow as an update. The records object is fixed to one account, and the
 * sign-in is checked again before changes are sent.
 */
import { isPolygon } from '@/features/particles/model/crop';
import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import { userSaver } from '@/lib/state/userSaver';
import { accountScopeId } from '@/platform/storedSession';
import {
  resolveAuthIdentity,
  restDelete,
  restInsert,
  restSelect,
  restUpdate,
} from '@/services/api/backendRest';
import { isRefusal } from '@/services/api/failures';
import { isStoredAlready } from '@/services/api/sendOnce';
import { insertImageCrop } from '@/services/vault/imageCrops';
import { uploadVaultImageAsset } from '@/services/vault/vaultImages';
import { sendEach } from '../sendEach';
import { canvasBlobs } from './blobCache';
import {
  CANVAS_TABLE,
  type CanvasImageMeta,
  type CanvasImageRow,
  type CanvasRecords,
  currentCanvasRecords,
} from './records';

type AssetIds = Pick<CanvasImageRow, 'image_asset_id' | 'image_crop_id'>;

const QUIET_MS = 2000;

async function uploadCrop(record: CanvasImageMeta, imageAssetId: string): Promise<string | null> {
  const { imageCropId, cropPoints: polygonPoints, cropBBox: bbox, imgWidth, imgHeight } = record;
  // A record that has its crop id keeps it, so a repeated upload inserts no second crop. Without a
  // valid polygon the result is null.
  if (imageCropId || !isPolygon(polygonPoints)) return imageCropId;
  try {
    return (await insertImageCrop({ imageAssetId, polygonPoints, bbox, imgWidth, imgHeight })).id;
  } catch (error) {
    console.warn('[canvas-store] uploadToCloud: crop insert failed:', error);
    // A failed crop doesn't stop the image: its row is then written with a null crop id.
    return null;
  }
}

/** A unique violation means that an earlier attempt has written the row, but its answer was lost. */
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
    if (!isStoredAlready(error)) throw error;
    // The ids in the existing row win over those of this attempt, so that the record refers to
    // what the server really has.
    return restSelect<AssetIds>(CANVAS_TABLE, {
      select: 'image_asset_id,image_crop_id',
      filters: { id: `eq.${id}` },
      single: true,
    });
  }
}

/** Abandons the upload of a record whose bytes are no longer on the device. */
async function uploadToCloud(records: CanvasRecords, record: CanvasImageMeta): Promise<void> {
  const { id } = record;
  const blob = await canvasBlobs.get(id);
  if (!blob) {
    records.patch(id, { pendingSync: false });
    return;
  }
  const identity = await resolveAuthIdentity();
  // The account may have changed while the bytes and the identity were read. Without this check,
  // the image would be uploaded under another user's id.
  if (!identity || !records.isOwnerSignedIn()) return;
  const asset = await uploadVaultImageAsset({
    blob,
    mimeType: blob.type || 'image/webp',
    sourceHash: record.sourceHash,
    width: record.imgWidth,
    height: record.imgHeight,
  });
  const ids = { image_asset_id: asset.id, image_crop_id: await uploadCrop(record, asset.id) };
  // Stored at once, so that a repeated upload reuses the crop.
  records.patch(id, { imageCropId: ids.image_crop_id });
  const row = await insertOrFindRow(identity.userId, record, ids);
  records.patch(id, {
    imageAssetId: row.image_asset_id,
    imageCropId: row.image_crop_id,
    pendingSync: false,
  });
}

async function flushParamUpdate(records: CanvasRecords, { id, params }: CanvasImageMeta): Promise<void> {
  const patch = { particle_params: params, updated_at: new Date().toISOString() };
  await restUpdate(CANVAS_TABLE, { id: `eq.${id}` }, patch);
  const latest = records.find(id)?.params;
  // Compares with the `params` as they are after the request. If A was sent and B was set
  // meanwhile, the flag stays true and a later run sends B.
  if (reuseUnchanged(params, latest) === params) records.patch(id, { paramsUnsent: false });
}

async function sendImage(records: CanvasRecords, id: string): Promise<void> {
  const waiting = records.find(id);
  if (waiting?.pendingSync) await uploadToCloud(records, waiting);
  // The `params` may have been changed during the upload.
  const uploaded = records.find(id);
  // Without an asset id there is no known row to update, as after an abandoned upload.
  if (uploaded?.paramsUnsent && uploaded.imageAssetId) await flushParamUpdate(records, uploaded);
}

async function sendDeletion(records: CanvasRecords, id: string): Promise<void> {
  await restDelete(CANVAS_TABLE, { id: `eq.${id}` });
  // Reached only if the delete succeeded. After a failure the id stays in the list, and the next
  // run tries again.
  records.confirmDeletion(id);
}

function retryPendingSync(): Promise<void> {
  const records = currentCanvasRecords();
  // All records are listed, also finished ones; `sendImage` decides by their flags whether there
  // is anything to send.
  const changes = [
    ...records.read().map(({ id }) => ({ id, send: sendImage })),
    ...records.unsentDeletions().map((id) => ({ id, send: sendDeletion })),
  ];
  return sendEach(changes, async ({ id, send }) => {
    if (records.isOwnerSignedIn()) await send(records, id);
  });
}

const saverOf = userSaver(retryPendingSync, QUIET_MS, {
  isFinal: isRefusal,
  onError: (error) => console.warn('[canvas-store] changes could not be sent yet:', error),
});

/** Sends the canvas's changes to the server after a pause in the editing. Failed ones are repeated. */
export const syncCanvasSoon = (): void => saverOf(accountScopeId()).schedule();

/** Never rejects. Resolves when everything was sent or has failed. */
export function syncCanvasNow(): Promise<void> {
  syncCanvasSoon();
  return saverOf(accountScopeId()).flush();
}
