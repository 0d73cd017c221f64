/*
 * Sets up the store of the single-track tool, with its own storage key per user. Preparing a
 * request uploads the source, then adds the form's parameters and a title.
 */
import { passageStore } from '@/features/generation/passageStore';
import { passageProblem, resultTitle } from '../passage/limits';
import { toolFailureText, uploadToProvider } from '../passage/providerUpload';
import { restoreTrackForm, trackParams } from './trackForm';

const MIN_TRACK_SECONDS = 1;

export const trackStore = passageStore({
  kind: 'single_track',
  storageKey: (userId) => `vesaro_cover_single_track_${userId}`,
  restore: restoreTrackForm,
  // The passage is the only requirement: lyrics may be blank, and trackParams fills in a blank
  // prompt.
  problemOf: (form) => passageProblem(form, MIN_TRACK_SECONDS, 'tool_error_range_short'),
  failureText: (error) => toolFailureText(error, 'tool_error_track'),
  prepare: async (form, source) => ({
    upload_audio_id: await uploadToProvider(source, 'tool_error_track_upload'),
    ...trackParams(form),
    title: resultTitle(source, 'track_result_suffix'),
  }),
});
