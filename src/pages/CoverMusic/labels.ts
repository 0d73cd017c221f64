import type { AudioRangeWaveformLabels } from '@/components/audio/AudioRangeWaveform/AudioRangeWaveform';
import type { AudioSourcePickerLabels } from '@/components/audio/AudioSourcePicker/labels';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';

export type CoverTextKey = TextKey<'coverMusic'>;
type Translate = (key: CoverTextKey) => string;

/** The text lookup for code outside React. */
export const coverText: Translate = (key) => i18next.t(key, { ns: 'coverMusic' });

export const sourcePickerLabels = (t: Translate): AudioSourcePickerLabels => ({
  upload: t('tool_upload_local'),
  uploading: t('tool_uploading'),
  library: t('library_btn'),
  formatHint: t('tool_audio_format'),
  currentSource: t('tool_choose_source'),
  modalTitle: t('library_title'),
  close: t('tool_close'),
  empty: t('library_empty'),
  loading: t('tool_loading_library'),
  uploadFailed: t('error_upload'),
  libraryFailed: t('tool_error_library'),
  incompatible: t('tool_mureka_incompatible'),
  compatible: t('tool_region_editable'),
});

export const waveformLabels = (t: Translate): AudioRangeWaveformLabels => ({
  loading: t('music_processing'),
  loadFailed: t('error_preview'),
  play: t('tool_play'),
  pause: t('tool_pause'),
  setStart: t('tool_set_start'),
  setEnd: t('tool_set_end'),
  undo: t('tool_undo_waveform'),
  start: t('tool_range_start'),
  end: t('tool_range_end'),
});
