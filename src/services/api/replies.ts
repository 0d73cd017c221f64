import { asRecord, asText, isRecord, type JsonRecord } from '@/lib/values';

/** A failed reply: a refusal, or a body that can't be used. */
export class ApiError extends Error {
  readonly body: JsonRecord;
  /** False for a proxy's or captive portal's page, which has no JSON body. */
  readonly isServiceReply: boolean;

  constructor(
    message: string,
    readonly status: number,
    body: JsonRecord | null = null,
  ) {
    super(message);
    this.body = body ?? {};
    this.isServiceReply = body !== null;
  }
}

/** The HTTP status behind an error; null for a network failure or any other error. */
export const errorStatus = (error: unknown): number | null =>
  error instanceof ApiError ? error.status : null;

/** The hosted storage answers refusals with HTTP 400, and names their status in the body. */
export const refusalStatus = (httpStatus: number, body: unknown): number =>
  Number(asRecord(body).statusCode) || httpStatus;

const genericFailure = (status: number): string => `请求失败(${status})`;

async function jsonObject(response: Response): Promise<JsonRecord | null> {
  const body: unknown = await response.json().catch(() => null);
  return isRecord(body) ? body : null;
}

/** The lenient reader: a body that isn't a JSON object counts as empty. */
export const replyBody = async (response: Response): Promise<JsonRecord> =>
  (await jsonObject(response)) ?? {};

/** The strict reader: a body that isn't a JSON object, such as a captive portal's page, is a failure. */
export async function strictReplyBody(
  response: Response,
  message = genericFailure(response.status),
): Promise<JsonRecord> {
  const body = await jsonObject(response);
  if (!body) throw new ApiError(message, response.status);
  return body;
}

/** The text of a refusal's `detail`, which is a string or an object with a `message`. */
export const refusalText = (detail: unknown): string => asText(detail) || asText(asRecord(detail).message);

export async function errorFromReply(response: Response, fallback: string): Promise<ApiError> {
  const body = await jsonObject(response);
  return new ApiError(refusalText(body?.detail) || fallback, response.status, body);
}

export interface ReplyPolicy {
  /** If true, a body that isn't a JSON object is a failure; otherwise it counts as empty. */
  strict?: boolean;
  /** What the body's `ok` must be, in addition to a 2xx status. Defaults to "notFalse". */
  ok?: 'notFalse' | 'true' | 'ignored';
  /** The error's message. Defaults to the server's `detail` or `message`. */
  errorMessage?: (body: JsonRecord, status: number) => string;
}

function serverMessage(body: JsonRecord, status: number): string {
  const message = body.detail || body.message || genericFailure(status);
  return typeof message === 'string' ? message : '请求失败';
}

/** The body of a successful reply. Throws an `ApiError` for a failed one. */
export async function acceptedReply<Body extends object = JsonRecord>(
  response: Response,
  { strict = false, ok = 'notFalse', errorMessage = serverMessage }: ReplyPolicy = {},
): Promise<Body> {
  const body = (await jsonObject(response)) ?? (strict ? null : {});
  const flagHolds = { notFalse: body?.ok !== false, true: body?.ok === true, ignored: true }[ok];
  if (body && response.ok && flagHolds) return body as Body;
  throw new ApiError(errorMessage(body ?? {}, response.status), response.status, body);
}
