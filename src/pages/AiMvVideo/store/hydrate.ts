import { emptyWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { stepForDraft } from '@/services/mv/model/project/progress';
import type { MvProject } from '@/services/mv/model/project/project';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import { cellsOfDraft } from './draftCells';
import type { DraftStatus } from './state';
import { INITIAL_STEP_STATE } from './stepState';
import { mvText } from './texts';
import { PROJECT_TOKENS, type Workspace } from './workspace';

/** Makes the project the open one, fills the cells from its draft and shows the step that it has reached. */
export function hydrateWorkflowFromProject(
  workspace: Workspace,
  project: MvProject,
  draftStatus: DraftStatus = 'loaded',
): void {
  workspace.endRequests(PROJECT_TOKENS);
  const draft = resolveProjectWorkflowDraft(project) ?? emptyWorkflowDraft();
  workspace.set((state) => ({
    ...cellsOfDraft(draft, project),
    ...INITIAL_STEP_STATE,
    audioAnalysisError: draft.audioAnalysisTask?.status === 'failed' ? mvText('audio_analysis_failed') : '',
    project,
    draftStatus,
    hydrations: state.hydrations + 1,
    step: stepForDraft(project, draft),
  }));
}

/** Back to the dashboard. The cells stay until the next project replaces them. */
export function closeProject(workspace: Workspace): void {
  workspace.endRequests([...PROJECT_TOKENS, 'audioAnalysis']);
  workspace.set({ ...INITIAL_STEP_STATE, project: null, linkedProjectId: '', audioAnalysisStarting: false });
}
