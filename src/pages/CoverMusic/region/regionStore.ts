import { submitRegionEditJob } from '@/services/music/jobs/musicJobs';
import { rangeError, resultTitle } from '../passage/form';
import { passageStore } from '../passage/passageStore';
import { uploadToProvider } from '../passage/providerUpload';
import { MIN_REGION_SECONDS, regionParams, restoreRegionForm } from './regionForm';

export const regionStore = passageStore({
  kind: 'region_edit',
  storageKey: (userId) => `vesaro_cover_region_edit_${userId}`,
  failure: 'tool_error_region',
  restore: restoreRegionForm,
  validate: ({ range, lyrics }) =>
    rangeError(range, MIN_REGION_SECONDS, 'tool_error_region_range_short') ??
    (lyrics.trim() ? null : 'tool_error_need_lyrics'),
  async prepare(form, source) {
    const uploadId =
      source.murekaUploadAudioId || (await uploadToProvider(source, 'tool_error_region_upload'));
    return {
      upload_audio_id: String(uploadId),
      ...regionParams(form, source),
      title: resultTitle(source, 'region_result_suffix'),
    };
  },
  submitJob: submitRegionEditJob,
});
