/*
 * Turns a version into the texts and the video address that the page shows for it. The version's
 * snapshot and task come first, and the current storyboard and its setting fill the gaps, so a
 * later edit of the storyboard doesn't change what is shown for values that the version recorded.
 */
import { asRecord } from '@/lib/values';
import { publicVideoModelLabel } from '@/services/media/publicModelLabel';
import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import type { MvStoryboardVersion } from '@/services/mv/model/clips/versions';
import { oneOf, toTrimmedString } from '@/services/mv/model/fields';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { normalizeGenerationMode } from '@/services/mv/model/plans/productionOptions';
import { mvText } from '../store/texts';
import { AUDIO_POLICY_LABELS, detailRowsOf, MODE_LABELS, PURPOSE_LABELS } from '../storyboards/shotTexts';
import { settingOfTask } from '../versions/versionPages';

/**
 * A resolution of "720p" and a duration of 5 give "label · 720p · 5s".
 */
export const modelLine = ({ model, resolution, duration_seconds }: MvClipSetting): string =>
  `${publicVideoModelLabel(model)} · ${resolution} · ${duration_seconds}s`;

const readPurpose = oneOf(['', 'lip_sync', 'beat_sync'], 'lip_and_beat');

/** What a version was made from. Missing values come from the storyboard and its setting. */
export function summarizeVersion(
  version: MvStoryboardVersion,
  storyboard: MvStoryboard,
  ownSetting: MvClipSetting,
) {
  const { snapshot, latestTask, succeededTask } = version;
  // The settings should describe the video on show, so a finished rendering goes before a newer
  // one that failed or still runs.
  const task = succeededTask ?? latestTask;
  const setting = settingOfTask(task, ownSetting);
  // `||` also skips an empty string, so a blank mode in the snapshot falls through to the task's
  // request and then to the storyboard's own setting.
  const mode = normalizeGenerationMode(
    snapshot.generation_mode || task.request_payload?.mode || ownSetting.mode,
  );
  const audioInput = asRecord(snapshot.music_audio_input);
  // A stored purpose counts only while the audio input is enabled; otherwise the empty purpose
  // picks the label.
  const purpose = readPurpose(audioInput.enabled === true ? toTrimmedString(audioInput.purpose) : '');
  const settings = [
    ['generation_mode', MODE_LABELS[mode]],
    ['beat_segment_music_audio_purpose', PURPOSE_LABELS[purpose]],
    ['video_output_audio', AUDIO_POLICY_LABELS[setting.audio_policy]],
  ] as const;
  return {
    /** The newest rendering, whose status is shown even while `videoUrl` is that of an earlier one. */
    latestTask,
    videoUrl: succeededTask?.output_url ?? '',
    title: toTrimmedString(snapshot.title) || storyboard.title,
    text: toTrimmedString(snapshot.final_text) || storyboard.final_text,
    modelLine: modelLine(setting),
    settingsLine: settings
      .map(([titleKey, valueKey]) => `${mvText(titleKey)}: ${mvText(valueKey)}`)
      .join(' · '),
    rows: detailRowsOf(snapshot).filter((row) => row.text),
  };
}
