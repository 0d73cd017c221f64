import { isTimeout } from '@/lib/async/timeLimit';
import { userSignal } from '@/lib/state/userStore';
import { asRecord, asText } from '@/lib/values';
import { ApiError, errorStatus } from './replies';

/**
 * What a failed call says about its outcome:
 * - `refused`: the service has rejected it. The same call would fail again.
 * - `signedOut`: there is no valid session.
 * - `unknown`: no answer came, or not one from the service itself. The call may have been carried out.
 * - `notSent`: the call was certainly not carried out, and can be sent again.
 */
export type FailureKind = 'refused' | 'signedOut' | 'unknown' | 'notSent';

export interface Failure {
  kind: FailureKind;
  /** The refusal's code, else empty. */
  code: string;
}

export class NotSignedInError extends Error {
  constructor(message = '未登录') {
    super(message);
  }
}

/** The device was offline before the call began. */
export class NotSentError extends TypeError {}

/** A picked file was changed or deleted since, or isn't what its name says. */
export class UnreadableFileError extends Error {}

const EXPIRED_TOKEN_CODES = ['PGRST301', 'PGRST303'];

/** Tables without their database, lost or too many connections, cancelled queries. */
const OUTAGE_CODE = /^(?:PGRST00\d|(?:08|53|57)[\dA-Z]{3})$/;

function kindOfStatus(status: number): FailureKind {
  if (status === 401) return 'signedOut';
  if (status === 429) return 'notSent';
  return status >= 500 || status === 408 ? 'unknown' : 'refused';
}

function kindOfCode(code: string): FailureKind {
  if (EXPIRED_TOKEN_CODES.includes(code)) return 'signedOut';
  return code && !OUTAGE_CODE.test(code) ? 'refused' : 'unknown';
}

const codeIn = (body: unknown): string => {
  const { code, error_code, detail } = asRecord(body);
  return asText(code) || asText(error_code) || asText(asRecord(detail).code);
};

/** Errors of the backend client: table errors have a code, the others a status. */
function backendFailure({ name, code, status, message }: Record<string, unknown>): Failure | null {
  if (/^(?:AuthRetryableFetch|AuthUnknown|StorageUnknown)/.test(asText(name))) {
    return { kind: 'unknown', code: '' };
  }
  if (typeof status === 'number' && /^(?:Auth|Storage)/.test(asText(name))) {
    return { kind: kindOfStatus(status), code: asText(code) };
  }
  // A proxy's HTML page in place of the reply.
  if (asText(message).trimStart().startsWith('<')) return { kind: 'unknown', code: '' };
  return typeof code === 'string' ? { kind: kindOfCode(code), code } : null;
}

/** Whether the same call may succeed when it is sent again: the service hasn't refused it. */
export const isUndecided = (error: unknown): boolean =>
  ['unknown', 'notSent'].includes(failureOf(error).kind);

export function failureOf(error: unknown): Failure {
  if (error instanceof NotSignedInError) return { kind: 'signedOut', code: '' };
  if (error instanceof ApiError) {
    const code = codeIn(error.body);
    if (!error.isServiceReply) return { kind: 'unknown', code };
    // A 5xx with an error code, such as "no provider left", is a decision of the service, not an outage.
    return { kind: error.status >= 500 ? kindOfCode(code) : kindOfStatus(error.status), code };
  }
  if (error instanceof NotSentError) return { kind: 'notSent', code: '' };
  // Browsers report every lost connection as a "TypeError".
  if (error instanceof TypeError || isTimeout(error)) return { kind: 'unknown', code: '' };
  return backendFailure(asRecord(error)) ?? { kind: 'refused', code: '' };
}

/** Whether repeating the call is pointless: it would be refused again. */
export const isRefusal = (error: unknown): boolean => failureOf(error).kind === 'refused';

/** For deletions: after a lost answer, the repeated call finds nothing left to delete. */
export function ignoreMissing(error: unknown): void {
  if (errorStatus(error) !== 404) throw error;
}

/**
 * Sends an idempotent write once more when the connection breaks: the first one has usually arrived, and must not be
 * reported as failed. After a sign-out the repeat would reach the next account.
 */
export async function repeatIfCut<Reply>(send: () => Promise<Reply>): Promise<Reply> {
  const signal = userSignal();
  try {
    return await send();
  } catch (error) {
    const isCut = failureOf(error).kind === 'unknown' && errorStatus(error) === null && !isTimeout(error);
    if (isCut && !signal.aborted) return send();
    throw error;
  }
}
