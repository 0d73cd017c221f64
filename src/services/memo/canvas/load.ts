import { isPolygon } from '@/features/particles/model/crop';
import type { ParticleImage } from '@/features/particles/model/particleImage';
import { loadImageElement } from '@/lib/canvas/imageCanvas';
import { userStore } from '@/lib/state/userStore';
import { accountScopeId } from '@/platform/storedSession';
import { resolveAuthIdentity, restSelect } from '@/services/api/backendRest';
import { buildCropMask } from '@/services/vault/cropMask';
import { getImageCrop } from '@/services/vault/imageCrops';
import { getVaultImageSource } from '@/services/vault/vaultImages';
import { ZERO_PARTICLE_PARAMS } from '../model/looks';
import { canvasBlobs } from './blobCache';
import { CANVAS_TABLE, type CanvasImageMeta, type CanvasImageRow, currentCanvasRecords } from './records';

/** A stage image under the id of its record. */
export interface CanvasImage extends ParticleImage {
  id: string;
}

const lacksCrop = ({ imageCropId, cropPoints, imgWidth, imgHeight }: CanvasImageMeta): boolean =>
  Boolean(imageCropId) && !(isPolygon(cropPoints) && imgWidth > 0 && imgHeight > 0);

/** The record's missing fields, read from its crop row; null if there is nothing to add. */
async function cropBackfill(
  record: CanvasImageMeta,
  fallback = { naturalWidth: 0, naturalHeight: 0 },
): Promise<Partial<CanvasImageMeta> | null> {
  const { imageCropId, cropPoints, cropBBox, imgWidth, imgHeight } = record;
  if (!imageCropId || !lacksCrop(record)) return null;
  const crop = await getImageCrop(imageCropId).catch(() => null);
  if (!crop) return null;
  return {
    cropPoints: [cropPoints, crop.polygon_points].find(isPolygon) ?? cropPoints,
    cropBBox: cropBBox ?? crop.bbox,
    imgWidth: imgWidth || crop.img_width || fallback.naturalWidth,
    imgHeight: imgHeight || crop.img_height || fallback.naturalHeight,
  };
}

/** Downloads and caches the bytes. If that fails, resolves to the image's URL, or to null without one. */
async function downloadImage(
  { id, imageAssetId }: CanvasImageMeta,
  warning: string,
): Promise<Blob | string | null> {
  if (!imageAssetId) return null;
  const source = await getVaultImageSource(imageAssetId).catch(() => null);
  if (source instanceof Blob) await canvasBlobs.put(id, source);
  else console.warn(warning, id);
  return source;
}

/**
 * The images of the stored canvas, in its order. With `fromDevice`, only those that are cached on the device.
 */
export async function loadCanvasImages(fromDevice = false): Promise<CanvasImage[]> {
  const records = currentCanvasRecords();
  const images: CanvasImage[] = [];
  for (const stored of records.read()) {
    if (fromDevice && lacksCrop(stored)) continue;
    const source =
      (await canvasBlobs.get(stored.id).catch(() => undefined)) ??
      (!fromDevice &&
        (await downloadImage(stored, '[canvas-store] loadCanvasImages: failed to fetch blob for')));
    if (!source) continue;
    // An unreadable image is replaced by an empty one, so that the user can delete it.
    const img = await loadImageElement(source, 'image_load_failed').catch(() => new Image());
    const backfill = await cropBackfill(stored, img);
    if (backfill) records.patch(stored.id, backfill);

    const { id, imageAssetId, imageCropId, params, cropPoints, cropBBox, imgWidth, imgHeight } = {
      ...stored,
      ...backfill,
    };
    const mask = buildCropMask(imgWidth || img.naturalWidth, imgHeight || img.naturalHeight, cropPoints);
    images.push({
      id,
      img,
      maskCanvas: mask.maskCanvas,
      bbox: mask.bbox ?? cropBBox,
      cropPoints,
      compressedBlob: source instanceof Blob ? source : null,
      imageAssetId,
      imageCropId,
      params,
    });
  }
  return images;
}

const recordFromRow = (row: CanvasImageRow): CanvasImageMeta => ({
  id: row.id,
  imageAssetId: row.image_asset_id ?? null,
  imageCropId: row.image_crop_id ?? null,
  params: row.particle_params ?? ZERO_PARTICLE_PARAMS,
  cropPoints: null,
  cropBBox: null,
  imgWidth: 0,
  imgHeight: 0,
  sortOrder: row.sort_order ?? 0,
  pendingSync: false,
  createdAt: row.created_at ?? new Date().toISOString(),
});

/** Whether the server's images are known since the app's start. */
const cloudReadOf = userStore(() => ({ isDone: false }));

export const isCanvasReadFromCloud = (): boolean => cloudReadOf(accountScopeId()).getState().isDone;

/** Null if the list can't be read. */
async function listCanvasRows(): Promise<CanvasImageRow[] | null> {
  try {
    const identity = await resolveAuthIdentity();
    if (!identity) return null;
    const filters = { user_id: `eq.${identity.userId}` };
    const rows = await restSelect<CanvasImageRow>(CANVAS_TABLE, {
      select: '*',
      filters,
      order: 'sort_order.asc',
    });
    return Array.isArray(rows) ? rows : [];
  } catch (error) {
    console.warn('[canvas-store] syncCanvasFromCloud pgSelect failed:', error);
    return null;
  }
}

/**
 * Adds the images that only the server has, and resolves to their records. Existing ones stay as they are.
 */
export async function syncCanvasFromCloud(): Promise<CanvasImageMeta[]> {
  const records = currentCanvasRecords();
  const cloudRead = cloudReadOf(accountScopeId());
  // An image that is deleted while the list is loading must not be added again.
  const knownIds = new Set([...records.read().map(({ id }) => id), ...records.unsentDeletions()]);
  const added: CanvasImageMeta[] = [];
  const rows = await listCanvasRows();
  for (const row of rows ?? []) {
    if (knownIds.has(row.id)) continue;
    const record = recordFromRow(row);
    Object.assign(record, await cropBackfill(record));
    await downloadImage(record, '[canvas-store] syncCanvasFromCloud: failed to download blob for');
    if (!records.isOwnerSignedIn() || records.find(row.id)) continue;
    records.append(record);
    added.push(record);
  }
  if (rows) cloudRead.setState({ isDone: true });
  return added;
}
