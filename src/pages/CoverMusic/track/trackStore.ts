import { submitSingleTrackJob } from '@/services/music/jobs/musicJobs';
import { rangeError, resultTitle } from '../passage/form';
import { passageStore } from '../passage/passageStore';
import { uploadToProvider } from '../passage/providerUpload';
import { restoreTrackForm, trackParams } from './trackForm';

const MIN_TRACK_SECONDS = 1;

export const trackStore = passageStore({
  kind: 'single_track',
  storageKey: (userId) => `vesaro_cover_single_track_${userId}`,
  failure: 'tool_error_track',
  restore: restoreTrackForm,
  validate: ({ range }) => rangeError(range, MIN_TRACK_SECONDS, 'tool_error_range_short'),
  prepare: async (form, source) => ({
    upload_audio_id: await uploadToProvider(source, 'tool_error_track_upload'),
    ...trackParams(form),
    title: resultTitle(source, 'track_result_suffix'),
  }),
  submitJob: submitSingleTrackJob,
});
