import { shallow } from 'zustand/vanilla/shallow';
import { debouncedSave } from '@/lib/async/debouncedSave';
import { hasPendingWorkflowImages } from '@/services/mv/model/draft/draftImages';
import type { MvWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { analysisWithPlans } from './analysisPlans';
import { cacheDraft, currentWorkflowDraft, metadataWithDraft } from './draft';
import { draftCellValues } from './draftCells';
import { patchProject, reloadProject } from './projectSync';
import { audioAnalysisRunning, scopeKey, scriptLoading, storyboardDesignPending } from './selectors';
import type { WorkspaceState } from './state';
import type { Workspace, WorkspaceRule } from './workspace';

/** Longer than the hesitations within a drag: storing a draft of hundreds of kilobytes would make it stutter. */
const DEVICE_COPY_DELAY_MS = 400;

const isGenerating = (state: WorkspaceState): boolean =>
  state.audioAnalysisStarting ||
  audioAnalysisRunning(state) ||
  scriptLoading(state) ||
  state.characterRequestRunning ||
  state.scenePlanRequestRunning ||
  state.storyboardLoading ||
  storyboardDesignPending(state);

/** While the server writes into the draft, a save would overwrite its results. */
function isHeldBack(state: WorkspaceState, draft: MvWorkflowDraft): boolean {
  const awaitsSegmentConfirmation =
    draft.productionPlanContract !== 'split-v1' && state.segmentPlan?.confirmed === false;
  return awaitsSegmentConfirmation || isGenerating(state) || hasPendingWorkflowImages(draft);
}

/** Saves now, unless the save is held back. What an earlier read has failed to bring is read first. */
export async function flushWorkflowDraft(workspace: Workspace): Promise<void> {
  workspace.waitingSave.cancel();
  const state = workspace.get();
  const { project, draftStatus, analysisAwaitingPlans } = state;
  if (!project || draftStatus === 'loading') return;
  if (draftStatus === 'loadFailed') {
    await reloadProject(workspace, project.id, { hydrate: true });
    return;
  }
  if (analysisAwaitingPlans) {
    const reloaded = await reloadProject(workspace, project.id);
    if (!reloaded || workspace.get().analysisAwaitingPlans !== analysisAwaitingPlans) return;
    workspace.set(analysisWithPlans(analysisAwaitingPlans, reloaded));
    return flushWorkflowDraft(workspace);
  }
  const draft = currentWorkflowDraft(state);
  if (!isHeldBack(state, draft))
    await patchProject(workspace, project.id, { metadata: metadataWithDraft(state, draft) });
}

/** The project record is no input: every save changes it, and would start the next. */
const inputsOf = (state: WorkspaceState) => [scopeKey(state), isGenerating(state), ...draftCellValues(state)];

/** Copies every change to the device, and saves it once the changes pause. */
export const autosave: WorkspaceRule = (workspace) => {
  const { waitingSave } = workspace;
  const deviceCopy = debouncedSave(
    (state: WorkspaceState) => cacheDraft(state, currentWorkflowDraft(state)),
    DEVICE_COPY_DELAY_MS,
  );

  const unsubscribe = workspace.store.subscribe((state, previous) => {
    const wasJustLoaded = state.hydrations !== previous.hydrations;
    const plansJustFailed = state.analysisAwaitingPlans && !previous.analysisAwaitingPlans;
    if (!state.project || wasJustLoaded || plansJustFailed) {
      waitingSave.cancel();
      void deviceCopy.flush();
    } else if (!shallow(inputsOf(state), inputsOf(previous))) {
      if (state.draftStatus === 'loaded') deviceCopy.schedule(state);
      waitingSave.schedule(() => void flushWorkflowDraft(workspace));
    }
  });

  return () => {
    unsubscribe();
    void deviceCopy.flush();
    void waitingSave.flush();
  };
};
