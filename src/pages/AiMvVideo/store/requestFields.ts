import { mvTypeForRequest } from '../song/localizedMvTypes';
import { songDurationMs } from './selectors';
import type { WorkspaceState } from './state';

/** What the requests for scripts, leads and storyboards all tell of the project. */
export const projectFields = (state: WorkspaceState) => ({
  project_id: state.project?.id ?? '',
  branch_id: state.project?.activeBranchId ?? null,
  mv_type: mvTypeForRequest(state.mvTypeId),
  creative_brief: state.creativeBrief.trim(),
  song_title: state.song?.title ?? '',
  song_duration_ms: songDurationMs(state),
  language: state.language,
});
