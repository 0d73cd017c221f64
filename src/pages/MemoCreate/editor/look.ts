/*
 * Changes the look of the current image and manages the templates that a look can be saved as.
 * `changeLook` merges a partial change over the image's params and passes the result first to the
 * store, then to the canvas edits; resetting the view and applying a template both go through it.
 * Saving and deleting a template change the local templates first, then read the whole list back
 * into the store.
 */
import type { ParticleParams } from '@/features/particles/model/params';
import { setCanvasImageParams } from '@/services/memo/canvas/edits';
import { MEMO_BASE_PARTICLE_PARAMS, type ParticleTemplate } from '@/services/memo/model/looks';
import {
  loadLocalParticleTemplates,
  mergeServerParticlePresets,
  removeParticleTemplate,
  storeParticleTemplate,
} from '@/services/memo/particlePresets';
import { currentImage, type EditorStore, patchImage } from './state';

/** Changes the current image's look, and stores it. */
export function changeLook(store: EditorStore, change: Partial<ParticleParams>): void {
  // This comes before the check for an image, so the mark goes even on an empty canvas. A caller
  // that wants a template marked has to set it after this call.
  store.setState({ activeTemplate: null });
  const image = currentImage(store.getState());
  if (!image) return;
  const params = { ...image.params, ...change };
  patchImage(store, image.id, { params });
  setCanvasImageParams(image.id, params);
}

/** A pinch only changes the view, so it isn't stored. */
export function zoomTo(store: EditorStore, cameraDistance: number): void {
  const image = currentImage(store.getState());
  if (image) patchImage(store, image.id, { params: { ...image.params, cameraDistance } });
}

export function resetView(store: EditorStore): void {
  changeLook(store, { cameraDistance: MEMO_BASE_PARTICLE_PARAMS.cameraDistance });
  // The counter grows even if the distance was already the base one, so each reset is a visible
  // change of state.
  store.setState(({ resetViewCounter }) => ({ resetViewCounter: resetViewCounter + 1 }));
}

export async function pullTemplates(store: EditorStore): Promise<void> {
  await mergeServerParticlePresets();
  store.setState({ templates: loadLocalParticleTemplates() });
}

export function applyParticleTemplate(store: EditorStore, { name, params }: ParticleTemplate): void {
  // The base params come first, so a field that the template lacks gets its base value instead of
  // staying as the previous look had it.
  changeLook(store, { ...MEMO_BASE_PARTICLE_PARAMS, ...params });
  // This has to follow `changeLook`, which clears the mark.
  store.setState({ activeTemplate: name });
}

export function saveParticleTemplate(store: EditorStore, name: string): void {
  const image = currentImage(store.getState());
  if (!image || !storeParticleTemplate({ name, params: image.params })) return;
  store.setState({ templates: loadLocalParticleTemplates(), activeTemplate: name });
}

export function deleteParticleTemplate(store: EditorStore, name: string): void {
  if (!removeParticleTemplate(name)) return;
  // The image keeps its look. Only the mark goes, and only if it was on the deleted template.
  store.setState(({ activeTemplate }) => ({
    templates: loadLocalParticleTemplates(),
    activeTemplate: activeTemplate === name ? null : activeTemplate,
  }));
}
