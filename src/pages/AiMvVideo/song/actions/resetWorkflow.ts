import { emptyWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { EMPTY_CELLS, pick } from '../../store/draftCells';
import { saveDraft } from '../../store/projectSaver';
import { changeOpenProject } from '../../store/projectSync';
import { isWorkflowResetDisabled } from '../../store/selectors';
import { INITIAL_STEP_STATE } from '../../store/stepState';
import type { Workspace } from '../../store/workspace';

const KEPT_BY_RESET = [
  'beatSegmentPlan',
  'initialBeatSegmentPlan',
  'selectedVersionIds',
  'versionDrafts',
] as const;

/** Resets the project to the choice of a song. */
export function resetWorkflow(workspace: Workspace): void {
  const state = workspace.get();
  if (!state.project || isWorkflowResetDisabled(state)) return;
  workspace.endRequests(['songChoice', 'audioAnalysis', 'scriptRequest', 'storyboardRequest']);
  // The editor's timeline is stored only in the draft and not in a cell.
  changeOpenProject(workspace, {
    metadata: { ...state.project.metadata, workflowDraft: emptyWorkflowDraft() },
  });
  workspace.set({
    ...EMPTY_CELLS,
    ...pick(state, KEPT_BY_RESET),
    ...INITIAL_STEP_STATE,
    audioAnalysisStarting: false,
    audioTimelineZoom: 1,
    step: 1,
  });
  void saveDraft(workspace, {
    currentStep: 1,
    songTitle: '',
    ratio: '',
    mvTypeId: '',
    scriptId: '',
    branches: [],
  });
}
