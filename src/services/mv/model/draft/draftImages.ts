import { hasReadyImage } from '../generation/generatedImage';
import { sceneStatesOf } from '../plans/scenePlan';
import type { MvWorkflowDraft } from './workflowDraft';

type Draft = MvWorkflowDraft | null;

/** While this is true, the server is writing into the draft, and a save would overwrite its results. */
export function hasPendingWorkflowImages(
  draft: Pick<
    MvWorkflowDraft,
    'generatedScripts' | 'characterImages' | 'characterGenerationInput' | 'storyboards'
  >,
): boolean {
  const illustrated = [...draft.generatedScripts, ...draft.characterImages, ...draft.storyboards];
  return (
    illustrated.some((item) => item.image_status === 'pending') ||
    draft.characterGenerationInput?.status === 'pending' ||
    draft.storyboards.some((storyboard) => storyboard.last_frame_status === 'pending')
  );
}

export const readyScriptImageCount = (draft: Draft): number =>
  draft?.generatedScripts.filter(hasReadyImage).length ?? 0;

export const readyCharacterImageCount = (draft: Draft): number =>
  draft?.characterImages.filter(hasReadyImage).length ?? 0;

export const readyStoryboardImageCount = (draft: Draft): number =>
  draft?.storyboards.filter(hasReadyImage).length ?? 0;

export const confirmedSceneImageCount = (draft: Draft): number =>
  sceneStatesOf(draft?.scenePlan).filter(
    (state) => state.confirmation_status === 'confirmed' && state.media_url,
  ).length;
