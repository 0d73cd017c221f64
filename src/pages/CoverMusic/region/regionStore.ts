/*
 * Sets up the store of the region tool: what it persists per user, what blocks a submission and
 * how the request is built. Preparing may first upload the song, then joins the upload id, the
 * form's parameters and a title.
 */
import { passageStore } from '@/features/generation/passageStore';
import { coverText } from '../labels';
import { passageProblem, resultTitle } from '../passage/limits';
import { toolFailureText, uploadToProvider } from '../passage/providerUpload';
import { MIN_REGION_SECONDS, regionParams, restoreRegionForm } from './regionForm';

export const regionStore = passageStore({
  kind: 'region_edit',
  storageKey: (userId) => `vesaro_cover_region_edit_${userId}`,
  restore: restoreRegionForm,
  // The first problem wins, so missing lyrics are reported only once the passage itself is
  // acceptable.
  problemOf: (form) =>
    passageProblem(form, MIN_REGION_SECONDS, 'tool_error_region_range_short') ||
    (form.lyrics.trim() ? '' : coverText('tool_error_need_lyrics')),
  failureText: (error) => toolFailureText(error, 'tool_error_region'),
  async prepare(form, source) {
    // An empty id also leads to an upload. A source that went through recognition may already
    // carry one, which saves sending the song again.
    const uploadId =
      source.murekaUploadAudioId || (await uploadToProvider(source, 'tool_error_region_upload'));
    return {
      upload_audio_id: String(uploadId),
      ...regionParams(form, source),
      title: resultTitle(source, 'region_result_suffix'),
    };
  },
});
