import type { JsonRecord } from '@/lib/values';
import { toTrimmedString, trimmedTextList } from '../fields';
import { type MvCharacterImage, onePerCharacterIndex } from '../generation/characterImage';
import { hasReadyImage } from '../generation/generatedImage';
import type { MvStoryboard } from '../generation/storyboard';

/*
 * Older drafts contain one selected id, newer ones a list. Both fields are kept, and each is derived from the
 * other if it is missing.
 */

export function resolveCharacterSelection(
  singleId: string,
  ids: readonly string[],
  images: readonly MvCharacterImage[],
) {
  const onePerLead = onePerCharacterIndex(ids, images);
  const selectedCharacter = images.some(({ id }) => id === singleId) ? singleId : (onePerLead[0] ?? '');
  return {
    selectedCharacter,
    selectedCharacters: onePerLead.length > 0 ? onePerLead : [selectedCharacter].filter(Boolean),
  };
}

function storedStoryboardIds(draft: JsonRecord): string[] | null {
  const ids = draft.selectedStoryboards || draft.selected_storyboards;
  if (Array.isArray(ids)) return trimmedTextList(ids);
  const singleId = toTrimmedString(draft.selectedStoryboard || draft.selected_storyboard);
  return singleId ? [singleId] : null;
}

/** Without a stored selection every ready storyboard is selected; an empty list is the user's choice. */
export function readStoryboardSelection(draft: JsonRecord, storyboards: readonly MvStoryboard[]) {
  const readyIds = storyboards.filter(hasReadyImage).map(({ id }) => id);
  const ids = [...new Set(storedStoryboardIds(draft) ?? readyIds)].filter((id) => readyIds.includes(id));
  return { selectedStoryboards: ids, selectedStoryboard: ids[0] ?? '' };
}
