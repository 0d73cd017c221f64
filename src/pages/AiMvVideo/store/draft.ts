import type { JsonRecord } from '@/lib/values';
import { emptyWorkflowDraft, type MvWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { buildMvProjectPatch } from '@/services/mv/model/project/patch';
import type { MvProject } from '@/services/mv/model/project/project';
import { mvProjectPath, mvRequest } from '@/services/mv/mvRequest';
import { cacheWorkflowDraft } from '@/services/mv/projectCache';
import { draftOfMetadata } from '@/services/mv/projectDraft';
import { draftOfCells, EMPTY_CELLS, pick } from './draftCells';
import { changeOpenProject, reloadProject, updateOpenProject } from './projectSync';
import { isWorkflowResetDisabled, songDurationMs } from './selectors';
import type { WorkspaceState } from './state';
import { INITIAL_STEP_STATE } from './stepState';
import { mvText } from './texts';
import type { Workspace } from './workspace';

/** The draft to save. */
export function currentWorkflowDraft(state: WorkspaceState): MvWorkflowDraft {
  // The title field may be empty just now, and a stored song without a title reads as no song.
  const song = state.song && {
    ...state.song,
    title: state.song.title.trim() || mvText('local_audio_fallback'),
  };
  const stored = state.project && draftOfMetadata(state.project.metadata);
  return draftOfCells({ ...state, song }, stored, songDurationMs(state));
}

export const metadataWithDraft = (state: WorkspaceState, workflowDraft = currentWorkflowDraft(state)) => ({
  ...state.project?.metadata,
  workflowDraft,
});

export function cacheDraft({ project }: WorkspaceState, draft: MvWorkflowDraft): void {
  if (project) cacheWorkflowDraft(project.id, draft, project.activeBranchId);
}

/** Puts a draft into the open project, its list entry and the device's copy, without sending it. */
export function holdDraft(
  workspace: Workspace,
  draft: MvWorkflowDraft,
  changes: Partial<MvProject> = {},
): void {
  const state = workspace.get();
  cacheDraft(state, draft);
  changeOpenProject(workspace, { ...changes, metadata: metadataWithDraft(state, draft) });
}

/** Like `holdDraft`, and sends it at once, whatever holds the autosave back. */
export function saveDraft(
  workspace: Workspace,
  draft: MvWorkflowDraft,
  changes: Partial<MvProject> = {},
): Promise<boolean> {
  const state = workspace.get();
  cacheDraft(state, draft);
  return updateOpenProject(workspace, { ...changes, metadata: metadataWithDraft(state, draft) });
}

/** Saves the open branch before a request that builds on it or leaves it. Throws on failure. */
export async function sendBranchWork(workspace: Workspace, project: MvProject): Promise<JsonRecord> {
  const state = workspace.get();
  if (state.draftStatus !== 'loaded') {
    // The cells come from a list entry, and would replace the project's real work.
    await reloadProject(workspace, project.id, { hydrate: true });
    throw new Error('The project had not been read.');
  }
  const json = buildMvProjectPatch({
    currentStep: project.currentStep === 1 ? 2 : project.currentStep,
    scriptId: state.selectedScript || project.scriptId,
    metadata: metadataWithDraft(state),
  });
  return mvRequest(mvProjectPath(project.id), { method: 'PATCH', json });
}

const KEPT_BY_RESET = [
  'beatSegmentPlan',
  'initialBeatSegmentPlan',
  'selectedVersionIds',
  'versionDrafts',
] as const;

/** Empties the project, back to the choice of a song. */
export function resetWorkflow(workspace: Workspace): void {
  const state = workspace.get();
  if (!state.project || isWorkflowResetDisabled(state)) return;
  workspace.endRequests([
    'songChoice',
    'analysisRequest',
    'audioAnalysis',
    'scriptRequest',
    'storyboardRequest',
  ]);
  workspace.set({
    ...EMPTY_CELLS,
    ...pick(state, KEPT_BY_RESET),
    ...INITIAL_STEP_STATE,
    audioAnalysisStarting: false,
    audioTimelineZoom: 1,
    step: 1,
  });
  const draft = { ...emptyWorkflowDraft(), updatedAt: new Date().toISOString() };
  void saveDraft(workspace, draft, {
    currentStep: 1,
    songTitle: '',
    ratio: '',
    mvTypeId: '',
    scriptId: '',
    branches: [],
  });
}
