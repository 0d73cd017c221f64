import type { MvWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { draftOfMetadata } from '@/services/mv/projectDraft';
import { draftOfCells } from './draftCells';
import { songDurationMs } from './selectors';
import type { WorkspaceState } from './state';
import { mvText } from './texts';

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
