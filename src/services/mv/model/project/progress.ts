import {
  confirmedSceneImageCount,
  readyCharacterImageCount,
  readyScriptImageCount,
  readyStoryboardImageCount,
} from '../draft/draftImages';
import { mergeScripts } from '../draft/merges';
import { type MvWorkflowDraft, normalizeWorkflowDraft } from '../draft/workflowDraft';
import { isScriptPending, normalizeScripts, scriptsComplete } from '../generation/script';
import type { MvProject } from './project';
import type { MvStep } from './steps';

const RESULT_COUNTERS = [
  (draft: MvWorkflowDraft | null) => draft?.generatedScripts.length ?? 0,
  readyScriptImageCount,
  readyCharacterImageCount,
  confirmedSceneImageCount,
  readyStoryboardImageCount,
];

/**
 * Compares the results before the times, because the page updates the time of its own copy while the server
 * is still adding images.
 */
export function isServerProjectNewer(open: MvProject, server: MvProject): boolean {
  if (open.id !== server.id) return false;
  const openDraft = normalizeWorkflowDraft(open.metadata);
  const serverDraft = normalizeWorkflowDraft(server.metadata);
  return (
    RESULT_COUNTERS.some((count) => count(serverDraft) > count(openDraft)) ||
    (Boolean(server.scriptId) && server.scriptId !== open.scriptId) ||
    Date.parse(server.updatedAt) > Date.parse(open.updatedAt)
  );
}

/** A branch's draft may contain only its own script. The others are read from the branches' snapshots. */
export function withBranchScripts(
  draft: MvWorkflowDraft,
  project: MvProject,
  mediaHost: string,
): MvWorkflowDraft {
  const branchScripts = normalizeScripts(project.branches.map((branch) => branch.script));
  const addsNothing = branchScripts.every(isScriptPending) && draft.generatedScripts.length > 0;
  if (addsNothing) return draft;
  return { ...draft, generatedScripts: mergeScripts(branchScripts, draft.generatedScripts, mediaHost) };
}

/** The stored step, corrected by the draft's actual content. */
export function stepForDraft(project: MvProject, draft: MvWorkflowDraft): MvStep {
  const atLeast = (step: MvStep): MvStep => (project.currentStep > step ? project.currentStep : step);
  if (draft.storyboards.length > 0 || draft.storyboardGenerationInput?.status === 'pending')
    return atLeast(3);

  const request = draft.scriptGenerationInput;
  const hasFailed = request?.status === 'failed';
  // A failed request leaves its placeholders behind.
  const scripts = draft.generatedScripts.filter((script) => !hasFailed || !isScriptPending(script));
  const scriptsExist = scripts.length > 0 || project.branches.length > 0 || Boolean(project.scriptId);
  const isWriting = request !== null && !hasFailed && !scriptsComplete(draft.generatedScripts);
  // The third step would be empty if storyboards were discarded, but the step wasn't saved with that.
  if (scriptsExist || isWriting) return draft.storyboardGenerationInput ? atLeast(2) : 2;
  return hasFailed && project.currentStep === 2 ? 1 : project.currentStep;
}
