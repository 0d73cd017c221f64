import { within } from '@/lib/async/timeLimit';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { currentCanvasRecords } from '@/services/memo/canvas/records';
import { syncCanvasNow } from '@/services/memo/canvas/upload';
import { hydrateImageGroup } from '@/services/memo/groups/hydrateImageGroup';
import { saveImageGroup } from '@/services/memo/groups/imageGroups';
import { type ImageGroup, stageParamsOf } from '@/services/memo/model/imageGroup';
import { type EditorStore, patchImage } from './state';

const UPLOAD_WAIT_MS = 20_000;

export class AssetPendingError extends Error {
  constructor() {
    super('image_group_asset_pending');
  }
}

/**
 * Saves the images at these positions. A group refers to uploaded assets, so pending uploads are
 * finished first.
 */
export async function saveCanvasAsGroup(store: EditorStore, name: string, indices: number[]): Promise<void> {
  const { images, densityFalloff, danceStrength } = store.getState();
  await within(UPLOAD_WAIT_MS, syncCanvasNow(), () => {});
  const records = currentCanvasRecords();

  const items = indices.map((index) => {
    const image = images[index]!;
    const record = records.find(image.id);
    const imageAssetId = image.imageAssetId ?? record?.imageAssetId;
    if (!imageAssetId) throw new AssetPendingError();
    const ids = { imageAssetId, imageCropId: image.imageCropId ?? record?.imageCropId };
    patchImage(store, image.id, ids);
    return {
      ...ids,
      particleParams: image.params,
      cropPoints: image.cropPoints ?? record?.cropPoints,
      cropBBox: image.bbox ?? record?.cropBBox,
      sortOrder: index,
    };
  });
  await saveImageGroup({ name, globalParams: { densityFalloff, danceStrength }, items });
}

/**
 * Shows the group in place of the stored canvas, which returns at the next visit. Does nothing if `isWanted`
 * is false once the images have loaded.
 */
export async function showGroup(
  store: EditorStore,
  group: ImageGroup,
  isWanted: () => boolean = () => true,
): Promise<void> {
  const images = await hydrateImageGroup(group);
  if (!isWanted()) return;
  if (images.length === 0) throw new Error('image_group_empty');
  store.setState({
    ...stageParamsOf(group),
    images: images.map((image) => ({ ...image, id: randomUuid() })),
    isGroupShown: true,
    currentIndex: 0,
  });
}
