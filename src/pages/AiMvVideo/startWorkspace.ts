import {
  endCharacterWait,
  resumeCharacterGeneration,
  resumeCharacterRedraws,
} from './characters/characterRequests';
import {
  keepClipSettingsResolved,
  loadClipsOfBranch,
  pollClipTasks,
  refreshTasksOnReturn,
} from './clips/clipTasks';
import { followProjectList, openLinkedProject } from './dashboard/projectList';
import { announceResults } from './frame/announceResults';
import { keepProductionLoaded } from './production/productionRequests';
import { resumeScenes } from './scenes/sceneRequests';
import { resumeScriptGeneration } from './scripts/actions/resumeGeneration';
import { keepScriptEdit } from './scripts/actions/scriptEditor';
import { resumeSongAnalysis } from './song/actions/analyzeSong';
import { autoStartAudioAnalysis, pollAudioAnalysisTask } from './song/actions/audioAnalysis';
import { followSongWork } from './song/actions/songWork';
import { autosave } from './store/autosave';
import { joinNewestCopy, refreshOnReturn } from './store/hydrate';
import { keepStepReachable, startScriptStepAtTop } from './store/navigation';
import { projectPoll } from './store/projectPoll';
import { endOutdatedQuestions } from './store/question';
import { keepStoryboardSelectionValid } from './store/storyboardSelection';
import type { Workspace, WorkspaceRule } from './store/workspace';
import { keepStoryboardEdit } from './storyboards/actions/detailDialog';
import { resumeStoryboardDesign } from './storyboards/actions/generateStoryboards';
import { keepVersionEdit } from './versions/keptVersionEdit';
import { keepVersionEditorInStep } from './versions/versionEditor';

/**
 * Everything that runs in the background, whichever step is shown. A step adds here what it resumes after a
 * project is opened.
 */
const RULES: WorkspaceRule[] = [
  followProjectList,
  openLinkedProject,
  autosave,
  joinNewestCopy,
  refreshOnReturn,
  projectPoll,
  keepStepReachable,
  endOutdatedQuestions,
  followSongWork,
  resumeSongAnalysis,
  autoStartAudioAnalysis,
  pollAudioAnalysisTask,
  startScriptStepAtTop,
  resumeScriptGeneration,
  resumeCharacterGeneration,
  endCharacterWait,
  resumeCharacterRedraws,
  resumeScenes,
  resumeStoryboardDesign,
  keepProductionLoaded,
  keepStoryboardSelectionValid,
  loadClipsOfBranch,
  pollClipTasks,
  refreshTasksOnReturn,
  keepClipSettingsResolved,
  keepVersionEditorInStep,
  keepScriptEdit,
  keepStoryboardEdit,
  keepVersionEdit,
  announceResults,
];

/** Returns a cleanup function, which also sends a save that is still waiting. */
export function startWorkspace(workspace: Workspace): () => void {
  const cleanups = RULES.map((start) => start(workspace));
  return () => {
    workspace.endRequests();
    for (const cleanup of cleanups) cleanup();
  };
}
