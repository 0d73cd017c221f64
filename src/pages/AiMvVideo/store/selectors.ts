import { CHARACTER_VARIANT_COUNT, onePerCharacterIndex } from '@/services/mv/model/generation/characterImage';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import { isScriptPending, scriptsComplete } from '@/services/mv/model/generation/script';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { sceneStatesOf } from '@/services/mv/model/plans/scenePlan';
import { canOpenGenerationStep, type MvStep } from '@/services/mv/model/project/steps';
import { resolveSongDurationMs } from '@/services/mv/model/song/duration';
import type { WorkspaceState as State } from './state';

/** Identifies the open project and branch. */
export const scopeKey = ({ project }: Pick<State, 'project'>): string =>
  `${project?.id ?? ''}:${project?.activeBranchId ?? ''}`;

export const songDurationMs = (state: State): number =>
  state.audioAnalysis?.duration_ms || resolveSongDurationMs(state.song, state.lyricsRecognition);

export const audioAnalysisRunning = ({ audioAnalysisTask: task }: State): boolean =>
  task?.status === 'queued' || task?.status === 'running';

const isImagePending = (item: { image_status: string }): boolean => item.image_status === 'pending';

/** After a failed generation the list may still contain only placeholders. */
const hasScripts = ({ generatedScripts: scripts, scriptGenerationInput: input }: State): boolean =>
  input?.status === 'failed' ? !scripts.every(isScriptPending) : scripts.length > 0;

export const scriptGenerationInFlight = ({
  generatedScripts,
  scriptGenerationInput: input,
}: State): boolean => input !== null && input.status !== 'failed' && !scriptsComplete(generatedScripts);

export const scriptLoading = (state: State): boolean =>
  state.scriptRequestRunning || scriptGenerationInFlight(state);
export const songPageLocked = (state: State): boolean => hasScripts(state) || scriptLoading(state);
export const hasPendingScriptImages = (state: State): boolean => state.generatedScripts.some(isImagePending);

/** What the page holds of the open branch. The project's record counts the same only after the next save. */
export const openBranchProgress = ({ project, characterImages, storyboards }: State) => ({
  id: project?.activeBranchId,
  characterCount: characterImages.length,
  storyboardCount: storyboards.length,
});

export const selectedScriptRecord = (state: State) =>
  state.generatedScripts.find(({ id }) => id === state.selectedScript);

const hasPendingCharacterImages = (state: State): boolean => state.characterImages.some(isImagePending);

export const characterGenerationPending = (state: State): boolean =>
  state.characterRequestRunning ||
  state.characterGenerationInput?.status === 'pending' ||
  hasPendingCharacterImages(state);

export const expectedCharacterCount = (state: State): 1 | 2 =>
  selectedScriptRecord(state)?.protagonist_2_description.trim() ? 2 : 1;

export const characterGenerationCount = (state: State): number =>
  expectedCharacterCount(state) * CHARACTER_VARIANT_COUNT;

export function hasSelectedEveryProtagonist(state: State): boolean {
  const ids = onePerCharacterIndex(state.selectedCharacters, state.characterImages);
  const ready = state.characterImages.filter((image) => ids.includes(image.id) && hasReadyImage(image));
  const leads = [1, 2].slice(0, expectedCharacterCount(state));
  return leads.every((lead) => ready.some((image) => image.character_index === lead));
}

export const hasUnconfirmedSceneStates = (state: State): boolean =>
  sceneStatesOf(state.scenePlan).some(
    (scene) => scene.confirmation_status !== 'confirmed' || !scene.media_url,
  );

export const storyboardDesignPending = (state: State): boolean =>
  state.storyboardGenerationInput?.status === 'pending';

export const isStoryboardPending = (shot: MvStoryboard): boolean =>
  isImagePending(shot) || shot.last_frame_status === 'pending';

export const hasPendingStoryboardImages = (state: State): boolean =>
  state.storyboards.some(isStoryboardPending);

export const storyboardActivity = (state: State): boolean =>
  state.storyboardLoading || storyboardDesignPending(state) || hasPendingStoryboardImages(state);

export const scriptPageLocked = (state: State): boolean =>
  state.storyboards.length > 0 && !storyboardActivity(state);

/** Includes script adjustments, because they reset everything that was generated from the script. */
export const scriptPageInteractionDisabled = (state: State): boolean =>
  scriptPageLocked(state) || storyboardActivity(state) || scriptLoading(state) || state.adjustmentLoading;

export const isWorkflowResetDisabled = (state: State): boolean =>
  state.draftStatus !== 'loaded' ||
  state.uploading ||
  state.lyricsRecognizing ||
  state.analysisLoading ||
  audioAnalysisRunning(state) ||
  scriptLoading(state) ||
  hasPendingScriptImages(state) ||
  characterGenerationPending(state) ||
  storyboardActivity(state);

const hasClipTasks = (state: State): boolean =>
  state.clipTaskScope.scope === scopeKey(state) && state.clipTaskScope.hasClipTasks;

export function maxReachableStep(state: State): MvStep {
  const storedStep = state.project?.currentStep ?? 1;
  if (canOpenGenerationStep(storedStep, state.storyboards.length, hasClipTasks(state))) return 4;
  if (!hasScripts(state) && !scriptGenerationInFlight(state)) return 1;
  const storyboardsBegun = storedStep >= 3 || state.storyboards.length > 0 || storyboardActivity(state);
  return storyboardsBegun && selectedScriptRecord(state) && hasSelectedEveryProtagonist(state) ? 3 : 2;
}
