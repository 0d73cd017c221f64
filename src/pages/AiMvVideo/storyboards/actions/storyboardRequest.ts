/*
 * Builds the input that storyboard requests share, posts them as paid requests and puts a returned
 * storyboard into the workspace. A caller first needs a non-null result of the builder, then
 * posts, and for a reply with a single shot validates it before replacing the old one.
 */
import type { JsonRecord } from '@/lib/values';
import { onePerCharacterIndex } from '@/services/mv/model/generation/characterImage';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import { type MvStoryboard, normalizeStoryboards } from '@/services/mv/model/generation/storyboard';
import { paidMvRequest } from '@/services/mv/mvRequest';
import { withTones } from '../../scripts/shownScripts';
import { projectFields } from '../../store/requestFields';
import { hasSelectedEveryProtagonist } from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import type { Workspace } from '../../store/workspace';

/** The fields that a design, a retry and an adjustment have in common. Null while inputs are missing. */
export function buildStoryboardRequest(state: WorkspaceState) {
  const script = withTones(state.generatedScripts).find(({ id }) => id === state.selectedScript);
  if (!script || !hasSelectedEveryProtagonist(state) || !state.aspectRatio) return null;
  // An id without an image vanishes through the empty array, and an image that isn't ready is
  // filtered out. If none is left, `character_image` is undefined and `character_images` is empty.
  const leads = onePerCharacterIndex(state.selectedCharacters, state.characterImages)
    .flatMap((id) => state.characterImages.find((image) => image.id === id) ?? [])
    .filter(hasReadyImage);
  return {
    ...projectFields(state),
    aspect_ratio: state.aspectRatio,
    image_model: state.storyboardImageModel,
    song: state.song,
    segment_plan: state.segmentPlan ?? {},
    branch_production_plan: state.branchProductionPlan ?? {},
    scene_plan: state.scenePlan ?? {},
    script,
    character_image: leads[0],
    character_images: leads,
  };
}

export type StoryboardRequest = NonNullable<ReturnType<typeof buildStoryboardRequest>>;

/** A request with different `content` counts as a new one, and isn't a repeat of an unanswered one. */
export const postStoryboards = (
  action: 'generate' | 'retry-image' | 'adjust',
  json: JsonRecord,
  content: unknown,
  options?: Parameters<typeof paidMvRequest>[3],
): Promise<JsonRecord> => paidMvRequest(`/api/mv-video/storyboards/${action}`, json, content, options);

export function storyboardOfReply(reply: JsonRecord): MvStoryboard {
  // The normalizer takes a list, so the single shot is wrapped. An empty result means that the
  // reply can't be used.
  const [storyboard] = normalizeStoryboards([reply.storyboard]);
  if (!storyboard) throw new Error('The reply holds no storyboard.');
  return storyboard;
}

/**
 * Maps over the storyboards held at the time of writing, so a late reply can't bring back a shot
 * that has since been removed.
 */
export const replaceStoryboard = (workspace: Workspace, storyboard: MvStoryboard): void =>
  workspace.set(({ storyboards }) => ({
    storyboards: storyboards.map((shot) => (shot.id === storyboard.id ? storyboard : shot)),
  }));
