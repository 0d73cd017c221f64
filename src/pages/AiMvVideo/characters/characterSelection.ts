/*
 * Decides which images stand for the leading characters, and clears the work that depended on an
 * earlier choice. Choosing among the existing images and picking one from the vault both end in a
 * new selection, and both send the project back from its later steps through discardStoryboards. A
 * vault pick goes further: it drops the generated images from the list and forgets the generation
 * request behind them.
 */
import {
  type MvCharacterImage,
  normalizeCharacterImage,
  onePerCharacterIndex,
} from '@/services/mv/model/generation/characterImage';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import { type VaultImageSource, vaultReference } from '@/services/mv/model/generation/vaultReference';
import { updateOpenProject } from '../store/projectSync';
import { ask } from '../store/question';
import { discarding, NO_SCENE_PLAN, NO_STORYBOARD_WORK } from '../store/resets';
import { expectedCharacterCount } from '../store/selectors';
import { mvText } from '../store/texts';
import type { Changes, Workspace } from '../store/workspace';

/**
 * Vault picks get a source_type in vaultPick, so its absence marks a generated image.
 */
export const isAiMade = (image: MvCharacterImage): boolean => !image.source_type;

/**
 * Keeps the list and the single id in step. The single id is the first of the list, or empty when
 * nothing is selected.
 */
export const selectionOf = (ids: string[]): Changes => ({
  selectedCharacters: ids,
  selectedCharacter: ids[0] ?? '',
});

/** Called whenever a leading character changes, because the storyboards show them. */
export function discardStoryboards(workspace: Workspace): void {
  // Ended before the reset, so that a running storyboard request does not refill what is cleared
  // next.
  workspace.endRequests(['storyboardRequest']);
  workspace.set({ ...NO_STORYBOARD_WORK, storyboardLoading: false });
  // A project at step 2 or earlier stays where it is. The update is not awaited, so callers go on
  // at once.
  if ((workspace.get().project?.currentStep ?? 0) > 2) void updateOpenProject(workspace, { currentStep: 2 });
}

export function selectCharacterImage(workspace: Workspace, id: string): void {
  const { characterImages, selectedCharacters } = workspace.get();
  if (!characterImages.some((image) => image.id === id)) return;
  // Only the first id of each character is kept.
  const ids = onePerCharacterIndex([id, ...selectedCharacters], characterImages);
  // Choosing the image that is already selected keeps the storyboards and the scene plan. With one
  // lead, choosing "b" while "a" is selected turns ["a"] into ["b"], which discards both.
  if (ids.join() !== selectedCharacters.join()) {
    discardStoryboards(workspace);
    workspace.set(NO_SCENE_PLAN);
  }
  workspace.set(selectionOf(ids));
}

/**
 * Works on the list as it is at the moment of the update. An unknown id changes no image.
 */
export const changeCharacterImage = (
  workspace: Workspace,
  id: string,
  changes: Partial<MvCharacterImage>,
): void =>
  workspace.set(({ characterImages }) => ({
    characterImages: characterImages.map((image) => (image.id === id ? { ...image, ...changes } : image)),
  }));

export const editCharacterPrompt = (workspace: Workspace, id: string, prompt: string): void =>
  changeCharacterImage(workspace, id, { prompt });

export const openCharacterVault = (workspace: Workspace): void =>
  workspace.set({ characterMode: 'vault', characterError: '', characterVaultPickerOpen: true });

/**
 * The id is built from source and image, such as vault_generated_1, so the same pick has the same
 * id each time.
 */
function vaultPick(imageId: string, source: VaultImageSource, lead: number): MvCharacterImage {
  const isGenerated = source === 'generated';
  return normalizeCharacterImage({
    id: `vault_${source}_${imageId}`,
    title: mvText('vault_character_title', { number: lead }),
    character_index: lead,
    prompt: mvText('vault_character_prompt'),
    style_notes: mvText(isGenerated ? 'vault_character_generated_source' : 'vault_character_uploaded_source'),
    image_url: vaultReference(source, imageId),
    vault_section: isGenerated ? 'vault' : 'image',
    vault_item_id: isGenerated ? imageId : null,
    source_type: source,
    source_image_id: imageId,
  });
}

/** Adds the picked image for the first character that has none, or else replaces that of the last. */
function withPick(picks: MvCharacterImage[], imageId: string, source: VaultImageSource, leadCount: number) {
  if (picks.some((pick) => pick.source_type === source && pick.source_image_id === imageId)) return picks;
  // With two leads, picks 1, 2 and 3 go to lead 1, lead 2 and lead 2 again, where 3 replaces 2.
  // With one lead, each new pick replaces the former.
  const lead = picks.some((pick) => pick.character_index === 1) ? leadCount : 1;
  const others = picks.filter((pick) => pick.character_index !== lead);
  return [...others, vaultPick(imageId, source, lead)].sort((a, b) => a.character_index - b.character_index);
}

/** An image from the vault replaces the generated ones, so the user is asked first. */
export function askToPickVaultCharacter(
  workspace: Workspace,
  imageId: string,
  source: VaultImageSource,
): void {
  const proceed = () => pickVaultCharacter(workspace, imageId, source);
  // Images that are not ready do not count, so no question is asked when only those would be lost.
  const count = workspace
    .get()
    .characterImages.filter((image) => isAiMade(image) && hasReadyImage(image)).length;
  if (count === 0) proceed();
  else
    ask(workspace, {
      title: mvText('discard_work_title'),
      message: mvText('discard_leads_message', { count }),
      proceed,
    });
}

export function pickVaultCharacter(workspace: Workspace, imageId: string, source: VaultImageSource): void {
  const state = workspace.get();
  // Generated images fall out here, while earlier vault picks stay and may keep their lead.
  const picks = state.characterImages.filter((image) => image.source_type && image.source_image_id);
  const characterImages = withPick(picks, imageId, source, expectedCharacterCount(state));
  workspace.set({
    ...selectionOf(characterImages.map(({ id }) => id)),
    ...discarding(state, state.characterGenerationInput),
    characterImages,
    characterMode: 'vault',
    characterGenerationInput: null,
    characterAssetsNeedReview: false,
    characterPreviewId: '',
    characterVaultPickerOpen: false,
  });
  discardStoryboards(workspace);
}
