import { mvTypeForRequest } from '../song/localizedMvTypes';
import { songDurationMs } from './selectors';
import type { WorkspaceState } from './state';

/** The project's fields that the requests for scripts, characters and storyboards have in common. */
export const projectFields = (state: WorkspaceState) => ({
  project_id: state.project?.id ?? '',
  branch_id: state.project?.activeBranchId ?? null,
  mv_type: mvTypeForRequest(state.mvTypeId),
  creative_brief: state.creativeBrief.trim(),
  song_title: state.song?.title ?? '',
  song_duration_ms: songDurationMs(state),
  language: state.language,
});
