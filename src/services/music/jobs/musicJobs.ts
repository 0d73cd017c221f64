import { asRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import type { ApiRequestInit } from '@/services/api/apiRequest';
import { bffFetch } from '@/services/api/bffFetch';
import { ApiError, replyBody } from '@/services/api/replies';
import type { MusicJob, MusicJobKind } from '../model/musicJob';
import { removeMusicJob, upsertMusicJob } from './jobList';

const JOBS_PATH = '/api/role/music/jobs';

const jobPath = (id: string): string => `${JOBS_PATH}/${encodeURIComponent(id)}`;

/** A structured refusal is kept whole: callers look for its code in the error's message. */
const asMessage = (detail: unknown): string => (typeof detail === 'string' ? detail : JSON.stringify(detail));

async function requestJob(path: string, request?: ApiRequestInit): Promise<MusicJob> {
  const response = await bffFetch(path, request);
  const body = await replyBody(response);
  if (response.ok && body.ok === true && asRecord(body.job).id) return upsertMusicJob(body.job as MusicJob);
  const detail = body.detail || body.message || `HTTP ${response.status}`;
  throw new ApiError(asMessage(detail), response.status, body);
}

/** A refusal throws an `ApiError`; a network failure stays the `TypeError` that it is. */
const postMusicJob = (path: string, body: object): Promise<MusicJob> => requestJob(path, { json: body });

async function submit(path: string, kind: MusicJobKind, body: object): Promise<MusicJob> {
  // Read first: another account may be signed in by the time the server answers.
  const authUid = getAuthUid();
  const job = await postMusicJob(`${JOBS_PATH}${path}`, body);
  return upsertMusicJob({ ...job, client_kind: kind, ...(authUid && { client_uid: authUid }) });
}

export const submitMusicJob = <Body extends { role_id: string }>(body: Body) =>
  submit('', body.role_id.includes('cover') ? 'cover' : 'music', body);

export const submitLyricsJob = (body: object) => submit('/lyrics', 'lyrics', body);

export const submitCoverPreprocessJob = (body: object) =>
  submit('/cover-preprocess', 'cover_preprocess', body);

export const submitCoverLyricsJob = (body: object) => submit('/cover-lyrics', 'cover_lyrics', body);

export const submitRegionEditJob = (body: object) => submit('/region-edit', 'region_edit', body);

export const submitSingleTrackJob = (body: object) => submit('/track', 'single_track', body);

export const fetchMusicJob = (id: string): Promise<MusicJob> => requestJob(jobPath(id));

/** Doesn't stop a poll of the same job: abort that first. */
export async function cancelMusicJob(id: string, reason = 'user_cancelled'): Promise<MusicJob> {
  const job = await requestJob(`${jobPath(id)}/cancel`, { json: { reason } });
  if (job.status === 'cancelled') removeMusicJob(job.id);
  return job;
}
