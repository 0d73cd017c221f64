import { toTrimmedString } from '@/services/mv/model/fields';
import { formatClockDuration } from '@/services/mv/model/formatters';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import type { ShotTextField } from '@/services/mv/model/generation/storyboardEdits';
import type { MvTextKey } from '../store/texts';

export const MODE_LABELS = {
  reference_image: 'generation_mode_reference',
  first_frame: 'generation_mode_first',
  first_last_frame: 'generation_mode_first_last',
} as const satisfies Record<string, MvTextKey>;

export const PURPOSE_LABELS = {
  '': 'music_audio_purpose_none',
  lip_sync: 'music_audio_purpose_lip',
  beat_sync: 'music_audio_purpose_beat',
  lip_and_beat: 'music_audio_purpose_both',
} as const satisfies Record<string, MvTextKey>;

export const AUDIO_POLICY_LABELS = {
  silent: 'production_audio_silent',
  sfx_only: 'production_audio_sfx',
} as const satisfies Record<string, MvTextKey>;

const DETAIL_ROWS: [MvTextKey, ...ShotTextField[]][] = [
  ['storyboard_scene', 'scene'],
  ['storyboard_character_action', 'characters', 'action'],
  ['storyboard_expression_inner', 'expression', 'inner_activity'],
  ['storyboard_camera', 'camera', 'composition'],
  ['storyboard_light_audio', 'lighting_color', 'audio_sync'],
  ['storyboard_transition', 'transition'],
  ['storyboard_first_frame_description', 'first_frame_description'],
  ['storyboard_middle_description', 'middle_shot_description'],
  ['storyboard_last_frame_description', 'last_frame_description'],
];

/** The texts of a storyboard or of a version's snapshot, as labelled rows. */
export const detailRowsOf = (texts: Partial<Record<ShotTextField, unknown>>) =>
  DETAIL_ROWS.map(([labelKey, ...fields]) => ({
    labelKey,
    text: fields
      .map((field) => toTrimmedString(texts[field]))
      .filter(Boolean)
      .join(' '),
  }));

export type DetailRow = ReturnType<typeof detailRowsOf>[number];

export const timeRangeOf = (shot: MvStoryboard): string =>
  `${formatClockDuration(shot.start_second)} - ${formatClockDuration(shot.end_second)}`;
