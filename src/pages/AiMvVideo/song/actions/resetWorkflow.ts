/*
 * Takes a project back to its first step with no song chosen, after a question if there is
 * something to lose. The reset first stops what is running, then clears the parts of the stored
 * draft that have no cell, then the cells, and finally saves the project's own fields. Nothing
 * happens without an open project or while the reset is disabled.
 */
import { emptyWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { draftOfMetadata } from '@/services/mv/projectDraft';
import { EMPTY_CELLS, pick } from '../../store/draftCells';
import { saveDraft } from '../../store/projectSaver';
import { changeOpenProject } from '../../store/projectSync';
import { ask } from '../../store/question';
import { discarding } from '../../store/resets';
import { isWorkflowResetDisabled } from '../../store/selectors';
import { INITIAL_STEP_STATE } from '../../store/stepState';
import { mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { dropSongWork } from './songWork';

/**
 * These cells survive the reset: their values are copied back over the empty ones.
 */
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
  // Requests and song work end before the cells are cleared, so that a late result can't fill them
  // again.
  workspace.endRequests(['songChoice', 'audioAnalysis', 'scriptRequest', 'storyboardRequest']);
  dropSongWork(workspace);
  // These are stored only in the draft and not in a cell.
  const { productionPlanContract, visualStylePlan, videoGeneration } = emptyWorkflowDraft();
  // The stored draft is spread first, so only the three named parts are replaced by empty ones.
  const stored = draftOfMetadata(state.project.metadata);
  changeOpenProject(workspace, {
    metadata: {
      ...state.project.metadata,
      workflowDraft: { ...stored, productionPlanContract, visualStylePlan, videoGeneration },
    },
  });
  // Later spreads win, so the order matters: empty cells first, then the kept values from `state`,
  // which was read before anything changed.
  workspace.set({
    ...EMPTY_CELLS,
    ...pick(state, KEPT_BY_RESET),
    ...discarding(
      state,
      state.scriptGenerationInput,
      state.characterGenerationInput,
      state.storyboardGenerationInput,
    ),
    ...INITIAL_STEP_STATE,
    audioAnalysisStarting: false,
    audioTimelineZoom: 1,
    step: 1,
  });
  // The project record has its own copies of these fields, which clearing the cells doesn't empty.
  void saveDraft(workspace, {
    currentStep: 1,
    songTitle: '',
    ratio: '',
    mvTypeId: '',
    scriptId: '',
    branches: [],
  });
}

/** The button stands beside the one that generates the scripts. */
export function askToResetWorkflow(workspace: Workspace): void {
  const { song, songLyrics, creativeBrief } = workspace.get();
  // Lyrics or a brief made only of spaces count as empty, so they don't bring up the question.
  if (!song && !songLyrics.trim() && !creativeBrief.trim()) resetWorkflow(workspace);
  else
    ask(workspace, {
      title: mvText('reset_workflow_title'),
      message: mvText('reset_workflow_message'),
      proceed: () => resetWorkflow(workspace),
    });
}
