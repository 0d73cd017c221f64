import { MAX_PUBLISH_IMAGES } from '@/features/works/model/limits';
import { clamp } from '@/lib/numbers';
import type { CandidateRef, PublishCandidate, PublishType } from './candidate';

/** The candidate that the page was opened for, or only its type if it wasn't found. */
export interface Entry {
  type: PublishType;
  source?: PublishCandidate;
  isMissing?: boolean;
}

/** The state of the picker. */
export interface Choice {
  activeType: PublishType | null;
  expandedType: PublishType | null;
  /** For an image work, its first image. */
  selection: CandidateRef | null;
  imageIds: readonly string[];
  previewIndex: number;
  /** Set when the page was opened for a candidate that can't be published. */
  warning: Entry | null;
}

export type ImageRefusal = 'disabled.published' | 'error.image_max_count';

const NO_IMAGES = { imageIds: [], previewIndex: 0 };

export const initialChoice = (type: PublishType | null = null): Choice => ({
  activeType: type,
  expandedType: type,
  selection: null,
  warning: null,
  ...NO_IMAGES,
});

const imageSelection = ([id]: readonly string[]): CandidateRef | null => (id ? { type: 'image', id } : null);

export function select(choice: Choice, { type, id }: CandidateRef): Choice {
  const imageIds = type === 'image' ? [id] : [];
  return { ...choice, activeType: type, selection: { type, id }, imageIds, previewIndex: 0 };
}

export function openEntry(choice: Choice, entry: Entry): Choice {
  const opened = { ...choice, activeType: entry.type, expandedType: entry.type };
  if (entry.source?.selectable) return select(opened, entry.source);
  return entry.source || entry.isMissing ? { ...opened, warning: entry } : opened;
}

export function tapTab(choice: Choice, type: PublishType): Choice {
  const tapped = {
    ...choice,
    activeType: type,
    expandedType: choice.expandedType === type ? null : type,
    warning: choice.warning?.type === type ? choice.warning : null,
  };
  if (type === 'image') return { ...tapped, selection: imageSelection(choice.imageIds) };
  return { ...tapped, ...NO_IMAGES, selection: choice.selection?.type === type ? choice.selection : null };
}

/** A published image may be part of another work, but not its cover. */
export function toggleImage(
  choice: Choice,
  id: string,
  isPublished: (id: string) => boolean,
): Choice | ImageRefusal {
  const isAdded = !choice.imageIds.includes(id);
  if (isAdded && choice.imageIds.length >= MAX_PUBLISH_IMAGES) return 'error.image_max_count';
  const imageIds = isAdded ? [...choice.imageIds, id] : choice.imageIds.filter((other) => other !== id);
  const selection = imageSelection(imageIds);
  if (selection && isPublished(selection.id)) return 'disabled.published';

  const lastIndex = Math.max(0, imageIds.length - 1);
  const previewIndex = isAdded ? lastIndex : clamp(choice.previewIndex, 0, lastIndex);
  return { ...choice, activeType: 'image', selection, imageIds, previewIndex };
}
