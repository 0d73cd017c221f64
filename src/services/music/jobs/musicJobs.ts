import { asRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { type ApiRequestInit, apiJson } from '@/services/api/apiRequest';
import { ApiError } from '@/services/api/replies';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import { isRequestOpen, paidRequest } from '@/services/membership/paidRequest';
import type { MusicJob, MusicJobKind } from '../model/musicJob';
import { removeMusicJob, upsertMusicJob } from './jobList';

const JOBS_PATH = '/api/role/music/jobs';

const jobPath = (id: string): string => `${JOBS_PATH}/${encodeURIComponent(id)}`;

/** A structured refusal becomes JSON text, because callers look for its code in the error's message. */
const asMessage = (detail: unknown): string => (typeof detail === 'string' ? detail : JSON.stringify(detail));

async function requestJob(path: string, request?: ApiRequestInit): Promise<MusicJob> {
  const { job } = await apiJson<{ job?: MusicJob }>(path, request, {
    strict: true,
    ok: 'true',
    errorMessage: (body, status) => asMessage(body.detail || body.message || `HTTP ${status}`),
  });
  if (!asRecord(job).id) throw new ApiError('The reply names no job.', 200);
  return upsertMusicJob(job!);
}

export interface SubmitOptions {
  /** If the job was stored with the id of its request. */
  requestId?: string;
  /** From `MusicJobRun.start`: a job that is cancelled before it was sent is never submitted. */
  withdrawal?: AbortSignal;
}

async function submit(
  path: string,
  kind: MusicJobKind,
  body: object,
  options?: SubmitOptions,
): Promise<MusicJob> {
  // Read before the request, because another account may be signed in when the server answers.
  const authUid = getAuthUid();
  const url = `${JOBS_PATH}${path}`;
  const job = await paidRequest({
    ...options,
    content: [url, body],
    async send(id, signal) {
      const submitted = await requestJob(url, { json: { ...body, client_request_id: id }, signal });
      return { ...submitted, client_request_id: id };
    },
  });
  return upsertMusicJob({ ...job, client_kind: kind, ...(authUid && { client_uid: authUid }) });
}

export const submitMusicJob = <Body extends { role_id: string }>(body: Body, options?: SubmitOptions) =>
  submit('', body.role_id.includes('cover') ? 'cover' : 'music', body, options);

export const submitLyricsJob = (body: object, options?: SubmitOptions) =>
  submit('/lyrics', 'lyrics', body, options);

/**
 * Whether a submission that a reload interrupted can be sent again: false if it was answered, or is too old.
 */
export const isLyricsJobOpen = (body: object): Promise<boolean> =>
  isRequestOpen([`${JOBS_PATH}/lyrics`, body]);

export const submitCoverPreprocessJob = (body: object, options?: SubmitOptions) =>
  submit('/cover-preprocess', 'cover_preprocess', body, options);

export const submitCoverLyricsJob = (body: object, options?: SubmitOptions) =>
  submit('/cover-lyrics', 'cover_lyrics', body, options);

export const submitRegionEditJob = (body: object, options: SubmitOptions) =>
  submit('/region-edit', 'region_edit', body, options);

export const submitSingleTrackJob = (body: object, options: SubmitOptions) =>
  submit('/track', 'single_track', body, options);

export const fetchMusicJob = (id: string, signal?: AbortSignal): Promise<MusicJob> =>
  requestJob(jobPath(id), { signal });

/** Doesn't stop the polling of the same job: abort that first. */
export async function cancelMusicJob(id: string, reason = 'user_cancelled'): Promise<MusicJob> {
  const job = await requestJob(`${jobPath(id)}/cancel`, { json: { reason } });
  if (job.status === 'cancelled') removeMusicJob(job.id);
  notifyMembershipAccountChanged();
  return job;
}
