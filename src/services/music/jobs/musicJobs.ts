import { asRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { type ApiRequestInit, apiJson } from '@/services/api/apiRequest';
import { failureOf } from '@/services/api/failures';
import { ApiError, errorStatus } from '@/services/api/replies';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import { isRequestOpen, openRequestId, paidRequest } from '@/services/membership/paidRequest';
import type { MusicJob, MusicJobKind } from '../model/musicJob';
import { removeMusicJob, upsertMusicJob } from './jobList';
import { dropOrder, keepOrder, markWithdrawn, type OpenOrder } from './openOrders';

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

const SUBMISSION_PATHS: Record<MusicJobKind, string> = {
  music: '',
  cover: '',
  lyrics: '/lyrics',
  cover_preprocess: '/cover-preprocess',
  cover_lyrics: '/cover-lyrics',
  region_edit: '/region-edit',
  single_track: '/track',
};

/** Kinds whose page finds a job only by its order. */
const KEPT_KINDS: readonly MusicJobKind[] = ['cover', 'region_edit', 'single_track'];

export interface SubmitOptions {
  /** If the job was stored with the id of its request. */
  requestId?: string;
  /** Stored with the job as its `client_source`. */
  source?: string;
  /** From `MusicJobRun.start`: a job that is cancelled before it was sent is never submitted. */
  withdrawal?: AbortSignal;
}

async function submit(
  kind: MusicJobKind,
  body: object,
  { source, withdrawal, ...options }: SubmitOptions & { sentAt?: number } = {},
): Promise<MusicJob> {
  // Read before the request, because another account may be signed in when the server answers.
  const authUid = getAuthUid();
  const url = JOBS_PATH + SUBMISSION_PATHS[kind];
  const content = [url, body];
  const requestId = options.requestId ?? (await openRequestId(content, authUid));
  const order = { kind, body, requestId, source, sentAt: options.sentAt ?? Date.now() };
  const isKept = KEPT_KINDS.includes(kind) && !withdrawal?.aborted;
  const drop = () => isKept && dropOrder(authUid, order);
  if (isKept) keepOrder(authUid, order);
  withdrawal?.addEventListener('abort', () => markWithdrawn(authUid, order));

  try {
    const job = await paidRequest({
      content,
      requestId,
      withdrawal,
      async send(id, signal) {
        const submitted = await requestJob(url, { json: { ...body, client_request_id: id }, signal });
        return { ...submitted, client_request_id: id };
      },
    });
    const stored = upsertMusicJob({
      ...job,
      client_kind: kind,
      client_sent_at: order.sentAt,
      ...(authUid && { client_uid: authUid }),
      ...(source !== undefined && { client_source: source }),
    });
    drop();
    return stored;
  } catch (error) {
    // After any other failure than a lost connection, only the user decides whether to order again.
    if (withdrawal?.aborted || errorStatus(error) !== null || failureOf(error).kind === 'notSent') drop();
    throw error;
  }
}

export const submitMusicJob = <Body extends { role_id: string }>(body: Body, options?: SubmitOptions) =>
  submit(body.role_id.includes('cover') ? 'cover' : 'music', body, options);

export const submitLyricsJob = (body: object, options?: SubmitOptions) => submit('lyrics', body, options);

/**
 * Whether a submission that a reload interrupted can be sent again: false if it was answered, or is too old.
 */
export const isLyricsJobOpen = (body: object): Promise<boolean> =>
  isRequestOpen([JOBS_PATH + SUBMISSION_PATHS.lyrics, body]);

export const submitCoverPreprocessJob = (body: object, options?: SubmitOptions) =>
  submit('cover_preprocess', body, options);

export const submitCoverLyricsJob = (body: object, options?: SubmitOptions) =>
  submit('cover_lyrics', body, options);

/** An unchanged passage of the same song must have the same `requestId`. */
export const submitPassageJob = (
  kind: 'region_edit' | 'single_track',
  body: object,
  options: SubmitOptions,
): Promise<MusicJob> => submit(kind, body, options);

/** Sends an order that a lost answer left open. It isn't charged again. */
export const resendOrder = ({ kind, body, ...order }: OpenOrder, withdrawal: AbortSignal) =>
  submit(kind, body, { ...order, withdrawal });

export const fetchMusicJob = (id: string, signal?: AbortSignal): Promise<MusicJob> =>
  requestJob(jobPath(id), { signal });

/** Doesn't stop the polling of the same job: abort that first. */
export async function cancelMusicJob(id: string, reason = 'user_cancelled'): Promise<MusicJob> {
  const job = await requestJob(`${jobPath(id)}/cancel`, { json: { reason } });
  if (job.status === 'cancelled') removeMusicJob(job.id);
  notifyMembershipAccountChanged();
  return job;
}
