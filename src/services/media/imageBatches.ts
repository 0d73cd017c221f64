import { wait, withTimeout } from '@/lib/async/timeLimit';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { asRecord, asText, type JsonRecord } from '@/lib/values';
import { getSessionToken } from '@/services/api/accessTokens';
import { apiJson, apiRequest } from '@/services/api/apiRequest';
import { acceptedReply } from '@/services/api/replies';
import {
  friendlyErrorMessage,
  isMembershipErrorCode,
  parseMembershipError,
} from '@/services/membership/errors';
import {
  hasBatchEnded,
  IMAGE_PROVIDER_EXHAUSTED,
  type ImageBatchRequest,
  type ImageBatchStatus,
  normalizeImageBatch,
} from './model/imageBatch';

const TASKS_PATH = '/api/role/image/tasks';
const SUBMIT_TIMEOUT_MS = 240_000;
const POLL_INTERVAL_MS = 1200;
const POLL_TIMEOUT_MS = 30_000;
const WAIT_TIMEOUT_MS = 900_000;

export interface SubmittedBatch {
  batchId: string;
  accessToken: string;
}

/** The refusals that pages have a text of their own for. */
function refusalCode(body: JsonRecord): string | undefined {
  const isExhausted = asRecord(body.detail).code === IMAGE_PROVIDER_EXHAUSTED;
  return parseMembershipError(body)?.code ?? (isExhausted ? IMAGE_PROVIDER_EXHAUSTED : undefined);
}

/** Fails with a refusal's code or a text for the user, never with the server's own words. */
export async function submitImageBatch(
  request: ImageBatchRequest,
  genericErrorText: string,
): Promise<SubmittedBatch> {
  const accessToken = (await getSessionToken()) ?? '';
  const response = await apiRequest(
    TASKS_PATH,
    { json: { ...request, client_request_id: randomUuid() } },
    { token: accessToken, timeoutMs: SUBMIT_TIMEOUT_MS },
  );
  const reply = await acceptedReply(response, {
    ok: 'true',
    errorMessage: (body) =>
      refusalCode(body) ?? friendlyErrorMessage(body.detail || body.message, genericErrorText),
  });
  if (!reply.batch_id) throw new Error(genericErrorText);
  return { batchId: String(reply.batch_id), accessToken };
}

/** Null when no whole answer came; a refusal throws. */
async function pollBatch({ batchId, accessToken }: SubmittedBatch): Promise<ImageBatchStatus | null> {
  // A long wait outlives the token that the batch was submitted with.
  const token = async () => (await getSessionToken()) ?? accessToken;
  const response = await withTimeout(POLL_TIMEOUT_MS, null, async (signal) => {
    const answer = await apiRequest(`${TASKS_PATH}/${encodeURIComponent(batchId)}`, { signal }, { token });
    return new Response(await answer.text(), { status: answer.status });
  }).catch(() => null);
  if (!response) return null;
  const reply = await acceptedReply(response, {
    ok: 'true',
    errorMessage: (body) => refusalCode(body) ?? (asText(body.detail) || '生图任务状态读取失败'),
  });
  return normalizeImageBatch(reply);
}

interface WaitOptions {
  onProgress(status: ImageBatchStatus): void;
  timeoutMs?: number;
  signal?: AbortSignal;
}

/** Polls until the batch has ended. It is paid for, so a lost poll is only repeated. */
export async function waitForImageBatch(
  batch: SubmittedBatch,
  { onProgress, timeoutMs = WAIT_TIMEOUT_MS, signal }: WaitOptions,
): Promise<ImageBatchStatus> {
  const deadline = Date.now() + timeoutMs;
  while (!signal?.aborted) {
    const status = await pollBatch(batch);
    if (status) onProgress(status);
    if (status && hasBatchEnded(status)) {
      const refusal = status.tasks.map((task) => task.error_code).find(isMembershipErrorCode);
      if (refusal && status.succeeded_count === 0) throw new Error(refusal);
      return status;
    }
    if (Date.now() >= deadline) throw new Error('生图任务仍在排队，请稍后返回查看');
    await wait(POLL_INTERVAL_MS);
  }
  throw signal.reason;
}

/** Makes a result's temporary vault item permanent; gives its permanent URL where the reply has one. */
export async function saveGeneratedImage(itemId: string, unknownErrorText: string): Promise<string | null> {
  const reply = await apiJson(
    '/api/role/image/save',
    { json: { item_id: itemId } },
    {
      token: getSessionToken,
      ok: 'true',
      errorMessage: (body) => friendlyErrorMessage(body.detail || body.message, unknownErrorText),
    },
  );
  return asText(reply.image_url) || null;
}
