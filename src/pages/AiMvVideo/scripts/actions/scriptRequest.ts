import type { JsonRecord } from '@/lib/values';
import { hasTimedLyrics } from '@/services/mv/model/song/lyrics';
import { paidMvRequest } from '@/services/mv/mvRequest';
import { mvTypeForRequest } from '../../song/localizedMvTypes';
import { projectFields } from '../../store/requestFields';
import { scopeKey, songDurationMs } from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import type { MvTextKey } from '../../store/texts';

const MAX_STYLES = 3;

type Check = [isWrong: boolean, problem: MvTextKey];

const firstProblem = (checks: Check[]) => checks.find(([isWrong]) => isWrong)?.[1];

/** The first missing input that prevents generating a script's image. */
export const stillInputProblem = (state: WorkspaceState): MvTextKey | undefined =>
  firstProblem([
    [!mvTypeForRequest(state.mvTypeId), 'err_script_mv_type_required'],
    [!state.aspectRatio, 'err_script_ratio_required'],
  ]);

/** The first missing or invalid input that prevents generating scripts. */
export function scriptInputProblem(state: WorkspaceState): MvTextKey | undefined {
  const { singleVisualStyle: isSingle, aiCreateVisualStyle: isLeftToAi } = state;
  const styles = state.userSelectedStyleIds.length;
  return (
    firstProblem([[!state.song, 'err_script_song_required']]) ??
    stillInputProblem(state) ??
    firstProblem([
      [!state.creativeBrief.trim(), 'err_creative_brief_required'],
      [isLeftToAi && (isSingle || styles > 0), 'err_visual_style_mode_conflict'],
      [isSingle && styles !== 1, 'err_single_visual_style_required'],
      [!isLeftToAi && (styles < 1 || styles > MAX_STYLES), 'err_visual_style_required'],
      [songDurationMs(state) === 0, 'err_song_duration_required'],
      [state.musicMode === 'vocal' && !hasTimedLyrics(state.songLyrics), 'err_timestamped_lyrics_required'],
      [!state.audioAnalysis || !state.musicReferencePlan, 'err_music_reference_required'],
    ])
  );
}

const buildScriptRequest = (state: WorkspaceState) => ({
  ...projectFields(state),
  music_mode: state.musicMode,
  protagonist_count: state.protagonistCount,
  user_selected_style_ids: state.userSelectedStyleIds,
  single_visual_style: state.singleVisualStyle,
  ai_create_visual_style: state.aiCreateVisualStyle,
  aspect_ratio: state.aspectRatio,
  image_model: state.scriptImageModel,
});

export const sendScriptRequest = (
  state: WorkspaceState,
  action: 'generate' | 'retry-image' | 'adjust',
  fields: JsonRecord,
  content: unknown,
  options?: Parameters<typeof paidMvRequest>[3],
): Promise<JsonRecord> =>
  paidMvRequest(
    `/api/mv-video/scripts/${action}`,
    { ...buildScriptRequest(state), ...fields },
    // A new set of scripts has the same ids, so the content includes the generation's id.
    [scopeKey(state), state.scriptGenerationInput?.clientRequestId, state.scriptImageModel, content],
    options,
  );
