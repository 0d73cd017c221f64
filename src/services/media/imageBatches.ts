import { asRecord, asText, type JsonRecord } from '@/lib/values';
import { apiJson } from '@/services/api/apiRequest';
import { repeatIfCut } from '@/services/api/failures';
import { followJob } from '@/services/api/followJob';
import { ApiError, type ReplyPolicy } from '@/services/api/replies';
import {
  friendlyErrorMessage,
  isMembershipErrorCode,
  parseMembershipError,
} from '@/services/membership/errors';
import { isRequestOpen, paidRequest } from '@/services/membership/paidRequest';
import {
  hasBatchEnded,
  IMAGE_PROVIDER_EXHAUSTED,
  type ImageBatchRequest,
  type ImageBatchStatus,
  normalizeImageBatch,
  REFERENCE_MISSING,
  REMOVAL_IMPOSSIBLE,
} from './model/imageBatch';

const TASKS_PATH = '/api/role/image/tasks';
const SUBMIT_TIMEOUT_MS = 240_000;
const POLL_INTERVAL_MS = 1200;
const WAIT_LIMIT_MS = 900_000;

/** The code of a refusal for which the pages have their own text. */
function refusalCode(body: JsonRecord): string | undefined {
  const { code } = asRecord(body.detail);
  return (
    parseMembershipError(body)?.code ??
    [IMAGE_PROVIDER_EXHAUSTED, REMOVAL_IMPOSSIBLE].find((known) => known === code)
  );
}

const contentOf = (request: ImageBatchRequest) => [TASKS_PATH, request];

/** Whether a submission that a reload interrupted can be sent again without being charged twice. */
export const isImageBatchOpen = (request: ImageBatchRequest): Promise<boolean> =>
  isRequestOpen(contentOf(request));

/** Returns the batch's id. The message of an error is the refusal's code or empty, never the server's own text. */
export async function submitImageBatch(request: ImageBatchRequest, signal?: AbortSignal): Promise<string> {
  const missing = (status: number) =>
    status === 404 && request.subject_references?.length ? REFERENCE_MISSING : '';
  const send = (requestId: string, ending: AbortSignal) => {
    const json = { ...request, client_request_id: requestId };
    return apiJson(
      TASKS_PATH,
      { json, signal: ending },
      {
        timeoutMs: SUBMIT_TIMEOUT_MS,
        strict: true,
        ok: 'true',
        errorMessage: (body, status) => refusalCode(body) ?? missing(status),
      },
    );
  };
  const reply = await paidRequest({
    content: contentOf(request),
    send,
    signal,
    limitMs: SUBMIT_TIMEOUT_MS,
  });
  if (!reply.batch_id) throw new ApiError('', 200, reply);
  return String(reply.batch_id);
}

interface WaitOptions {
  onProgress(status: ImageBatchStatus): void;
  signal?: AbortSignal;
}

/** Follows the batch until it has ended. Rejects with a "TimeoutError" if it is still running after the limit. */
export async function waitForImageBatch(
  batchId: string,
  { onProgress, signal }: WaitOptions,
): Promise<ImageBatchStatus> {
  const ended = await followJob({
    async ask(asking) {
      const path = `${TASKS_PATH}/${encodeURIComponent(batchId)}`;
      const policy: ReplyPolicy = {
        strict: true,
        ok: 'true',
        errorMessage: (body) => refusalCode(body) ?? (asText(body.detail) || '生图任务状态读取失败'),
      };
      return normalizeImageBatch(await apiJson(path, { signal: asking }, policy));
    },
    hasEnded: hasBatchEnded,
    onUpdate: onProgress,
    intervalMs: POLL_INTERVAL_MS,
    limitMs: WAIT_LIMIT_MS,
    signal,
  });
  const refusal = ended.tasks.map((task) => task.error_code).find(isMembershipErrorCode);
  if (refusal && ended.succeeded_count === 0) throw new Error(refusal);
  return ended;
}

/** Makes a result's temporary vault item permanent. Returns its permanent URL if the reply contains one. */
export async function saveGeneratedImage(itemId: string, unknownErrorText: string): Promise<string | null> {
  const save = () =>
    apiJson(
      '/api/role/image/save',
      { json: { item_id: itemId } },
      {
        ok: 'true',
        errorMessage: (body) => friendlyErrorMessage(body.detail || body.message, unknownErrorText),
      },
    );
  const reply = await repeatIfCut(save);
  return asText(reply.image_url) || null;
}
