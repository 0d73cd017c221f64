import { createStore, type StoreApi } from 'zustand/vanilla';
import { defaultStageParams, type StageParams } from '@/features/particles/model/params';
import type { CompressedImage } from '@/services/media/imageCompression/forEditing';
import { type CanvasImage, isCanvasReadFromCloud } from '@/services/memo/canvas/load';
import { currentCanvasRecords } from '@/services/memo/canvas/records';
import type { ParticleTemplate } from '@/services/memo/model/looks';
import { loadLocalParticleTemplates } from '@/services/memo/particlePresets';
import { readDiaryDraft } from './diaryDraft';

export type MemoMode = 'diary' | 'voice';

export interface EditorState extends StageParams {
  /** The images of a loaded group have ids without a stored record, so edits of them aren't stored. */
  images: CanvasImage[];
  isGroupShown: boolean;
  /** Whether the stored images are shown. Until then, a canvas without images may not be empty. */
  isCanvasRestored: boolean;
  currentIndex: number;
  resetViewCounter: number;
  /** The image in the crop editor. */
  pendingUpload: (CompressedImage & { sourceHash: string }) | null;
  panelOpen: boolean;
  templates: ParticleTemplate[];
  /** The template that was last applied or saved, until the look is changed. */
  activeTemplate: string | null;
  /** What the page is working on; empty when idle. */
  progressText: string;
  /** The text of the error toast. It is an object, so that the same text can be shown again. */
  failure: { text: string } | null;
  /** The text of the diary sheet, also while that is closed. */
  diaryText: string;
  isSheetOpen: boolean;
}

export type EditorStore = StoreApi<EditorState>;

/** The state of one visit. */
export const createEditorStore = (): EditorStore => {
  const diaryText = readDiaryDraft();
  return createStore<EditorState>(() => ({
    ...defaultStageParams,
    images: [],
    isGroupShown: false,
    isCanvasRestored: isCanvasReadFromCloud() && currentCanvasRecords().read().length === 0,
    currentIndex: 0,
    resetViewCounter: 0,
    pendingUpload: null,
    panelOpen: false,
    templates: loadLocalParticleTemplates(),
    activeTemplate: null,
    progressText: '',
    failure: null,
    diaryText,
    isSheetOpen: diaryText !== '',
  }));
};

export const currentImage = ({ images, currentIndex }: EditorState): CanvasImage | undefined =>
  images[currentIndex];

/** By id, since the image may have moved or been removed when a late result arrives. */
export function patchImage(store: EditorStore, id: string, patch: Partial<CanvasImage>): void {
  store.setState(({ images }) => ({
    images: images.map((image) => (image.id === id ? { ...image, ...patch } : image)),
  }));
}
