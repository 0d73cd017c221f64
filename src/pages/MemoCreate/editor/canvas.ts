/*
 * Moves images between the editor's store and the device's and server's canvas. `restoreCanvas`
 * fills the store in two passes, device first; a picked file goes through `openCropEditor` into
 * `pendingUpload`, which `confirmCrop` turns into a canvas image. The store changes before the
 * slow storage work ends, so the code after an await reads the state or the abort signal again.
 * Store and records are matched by image id.
 */
import type { CropPoint } from '@/features/particles/model/crop';
import type { SwipeDirection } from '@/features/particles/model/gestureRules';
import { latestOnly } from '@/lib/async/latestOnly';
import { within } from '@/lib/async/timeLimit';
import { sha256Blob } from '@/lib/crypto/hash';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { onWake } from '@/lib/dom/wakeEvents';
import { clamp } from '@/lib/numbers';
import { compressUploadImage } from '@/services/media/imageCompression/forEditing';
import { addCanvasImage, removeCanvasImage } from '@/services/memo/canvas/edits';
import { isCanvasReadFromCloud, loadCanvasImages, syncCanvasFromCloud } from '@/services/memo/canvas/load';
import { currentCanvasRecords } from '@/services/memo/canvas/records';
import { syncCanvasNow } from '@/services/memo/canvas/upload';
import { MEMO_BASE_PARTICLE_PARAMS } from '@/services/memo/model/looks';
import { buildCropMask } from '@/services/vault/cropMask';
import { i18next } from '@/texts/setup';
import { currentImage, type EditorStore } from './state';

/** How long a canvas without images on the device waits for the server's before it counts as empty. */
const LONGEST_PULL_MS = 8000;

/** Only adds images, so that the user's changes during the load are kept. */
async function showStoredImages(
  store: EditorStore,
  signal: AbortSignal,
  fromDevice?: boolean,
): Promise<void> {
  const loaded = await loadCanvasImages(fromDevice);
  const { images, isGroupShown } = store.getState();
  // The state is read after the load. A group shown meanwhile must not be mixed with stored
  // images.
  if (signal.aborted || isGroupShown) return;
  const records = currentCanvasRecords();
  // An image deleted during the load has no record any more, and one already shown would appear
  // twice.
  const missing = loaded.filter(({ id }) => records.find(id) && !images.some((shown) => shown.id === id));
  store.setState({ images: [...images, ...missing] });
}

/**
 * True if a record has no image in the store, for instance because its download failed.
 */
function lacksStoredImages(store: EditorStore): boolean {
  const shownIds = new Set(store.getState().images.map(({ id }) => id));
  return currentCanvasRecords()
    .read()
    .some(({ id }) => !shownIds.has(id));
}

async function showServerImages(store: EditorStore, signal: AbortSignal): Promise<void> {
  await syncCanvasFromCloud();
  if (!signal.aborted && lacksStoredImages(store)) await showStoredImages(store, signal);
}

/** Shows the device's images at once, then those that only the server has, and finishes pending uploads. */
export async function restoreCanvas(store: EditorStore, signal: AbortSignal): Promise<void> {
  await showStoredImages(store, signal, true);
  if (signal.aborted) return;
  const pull = showServerImages(store, signal);
  const retryPull = () => {
    if (!isCanvasReadFromCloud()) void showServerImages(store, signal);
  };
  // The abort runs what `onWake` returned, which ends the retries. No await lies between the check
  // above and this line, so the abort can't slip past.
  signal.addEventListener('abort', onWake(['online', 'visible'], retryPull));

  const isEmpty = store.getState().images.length === 0;
  // With images shown, or offline, the canvas counts as restored at once.
  const isPullAwaited = isEmpty && navigator.onLine && (lacksStoredImages(store) || !isCanvasReadFromCloud());
  if (isPullAwaited) await within(LONGEST_PULL_MS, pull, () => {}).catch(() => {});
  store.setState({ isCanvasRestored: true });
  // The pull goes on after the time limit, and uploads wait for its end.
  await pull;
  if (!signal.aborted) await syncCanvasNow();
}

/** Loading a large image takes a while, and the user may choose another one meanwhile. */
const choices = latestOnly();

export async function openCropEditor(store: EditorStore, file: File): Promise<void> {
  const isLatest = choices.begin();
  store.setState({ progressText: i18next.t('create.toast_reading_image', { ns: 'memo' }) });
  try {
    const sourceHash = await sha256Blob(file);
    const pendingUpload = { ...(await compressUploadImage(file)), sourceHash };
    // If A is picked and then B, a late A finds `isLatest()` false and leaves B's upload in place.
    if (isLatest()) store.setState({ pendingUpload });
  } catch (error) {
    console.warn('[MemoCreate] image could not be read:', error);
    store.setState({ failure: { text: i18next.t('create.toast_image_unreadable', { ns: 'memo' }) } });
  }
  if (isLatest()) store.setState({ progressText: '' });
}

/** Puts the crop editor's image on the canvas, uncropped if there is no lasso. */
export async function confirmCrop(store: EditorStore, cropPoints: CropPoint[] | null): Promise<void> {
  const { pendingUpload, images, panelOpen } = store.getState();
  if (!pendingUpload) return;
  const { image: img, blob, width, height, sourceHash } = pendingUpload;
  const mask = buildCropMask(width, height, cropPoints);
  const shared = { id: randomUuid(), params: MEMO_BASE_PARTICLE_PARAMS, cropPoints, sourceHash };
  // With two images, the new one gets index 2. Clearing `pendingUpload` before the await makes a
  // second confirmation return early.
  store.setState({
    images: [...images, { ...shared, ...mask, img, compressedBlob: blob }],
    currentIndex: images.length,
    panelOpen: panelOpen || images.length === 0,
    pendingUpload: null,
    activeTemplate: null,
  });

  // An image that can't be stored is kept for this visit only.
  const record = await addCanvasImage({ ...shared, blob, width, height, cropBBox: mask.bbox }).catch(
    () => null,
  );
  // The deletion may have run before the record existed, so it is repeated here.
  const wasDeletedMeanwhile = !store.getState().images.some(({ id }) => id === shared.id);
  if (record && wasDeletedMeanwhile) await removeCanvasImage(record.id);
}

export function deleteCurrentImage(store: EditorStore): void {
  const state = store.getState();
  const deleted = currentImage(state);
  if (!deleted) return;
  void removeCanvasImage(deleted.id);
  const images = state.images.filter((image) => image !== deleted);
  // Deleting the last of three at index 2 gives min(2, 1) = 1; an emptied canvas gives max(0, -1)
  // = 0.
  const currentIndex = Math.max(0, Math.min(state.currentIndex, images.length - 1));
  store.setState({ images, currentIndex, activeTemplate: null });
}

export function swipeImages(store: EditorStore, direction: SwipeDirection): void {
  // Swiping left at index 2 of three stays at 2, as 3 is clamped.
  store.setState(({ images, currentIndex }) => ({
    currentIndex: clamp(currentIndex + (direction === 'left' ? 1 : -1), 0, Math.max(0, images.length - 1)),
  }));
}
