import { isTimeout, pause, untilAborted, withTimeout } from '@/lib/async/timeLimit';
import { sha256Text } from '@/lib/crypto/hash';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText, finiteNumber } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { failureOf, isUndecided, NotSentError, NotSignedInError } from '@/services/api/failures';
import { setLineWait } from '@/services/api/lineWaits';
import { errorStatus } from '@/services/api/replies';
import { notifyMembershipAccountChanged } from './hooks';

const ID_LIFETIME_MS = 24 * 60 * 60_000;
const ANSWER_LIMIT_MS = 4 * 60_000;
const FIRST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 15_000;
/** After this many server errors the service is unlikely to recover while the user waits. */
const MAX_SERVER_ERRORS = 5;
/** A limit that fires later than this after its time was slept through. */
const WAKING_MS = 10_000;
/** Without a connection, a request fails sooner. */
const SENDING_MS = 1000;

interface OpenRequest {
  id: string;
  sentAt: number;
}

/** Whether the services still remember the id of a request sent at that time. After that, a repeat is charged again. */
export const isIdKnown = (sentAt: unknown): boolean =>
  Date.now() - (finiteNumber(sentAt) ?? 0) < ID_LIFETIME_MS;

/** The ids of unanswered requests, by the hash of their content. */
const openRequests = userRecord<Record<string, OpenRequest>>({
  key: (authUid) => `vesaro_open_paid_requests:${authUid}`,
  parse: (json) =>
    Object.fromEntries(
      Object.entries(asRecord(json)).flatMap(([request, entry]) => {
        const { id, sentAt } = asRecord(entry);
        return isIdKnown(sentAt) && asText(id) ? [[request, { id, sentAt } as OpenRequest]] : [];
      }),
    ),
  isEmpty: (requests) => Object.keys(requests).length === 0,
});

export interface PaidRequest<Reply> {
  /** Identifies the request: until it has been answered, equal content means a repeat of it. */
  content: unknown;
  /** Must pass the id to the service as `client_request_id`. */
  send(requestId: string, signal: AbortSignal): Promise<Reply>;
  /** The id from `openRequestId`, for a caller that has stored it. */
  requestId?: string;
  /**
   * Ends the wait. Unless it then rejects with a `NotSentError`, the request may have arrived; a repeat isn't charged
   * again.
   */
  signal?: AbortSignal;
  /** The user no longer wants it: it isn't sent any more, unless it may have arrived already. */
  withdrawal?: AbortSignal;
  /** How long to keep trying for an answer. */
  limitMs?: number;
}

/**
 * The id that a request will be sent under, for callers that store it before they send. Equal content gets the same id
 * until it has been answered.
 */
export async function openRequestId(content: unknown, authUid = getAuthUid()): Promise<string> {
  const request = await sha256Text(JSON.stringify(content));
  const id = openRequests.read(authUid)?.[request]?.id ?? randomUuid();
  openRequests.update(authUid, (stored) => ({ ...stored, [request]: { id, sentAt: Date.now() } }));
  return id;
}

/** Whether a request with this content is still unanswered, so that a repeat isn't charged again. */
export async function isRequestOpen(content: unknown): Promise<boolean> {
  const request = await sha256Text(JSON.stringify(content));
  return openRequests.read(getAuthUid())?.[request] !== undefined;
}

/**
 * Sends a request that costs points, so that it is charged only once. It is repeated under the same id until it is
 * answered, also by the next press of the button and after a reload. Changed content gets a new id, and so does a
 * repeat after a refusal. Displayed balances are refreshed.
 */
export async function paidRequest<Reply>({
  content,
  send,
  requestId,
  signal,
  withdrawal,
  limitMs = ANSWER_LIMIT_MS,
}: PaidRequest<Reply>): Promise<Reply> {
  // Another account may be signed in by the time the service answers.
  const authUid = getAuthUid();
  const id = requestId ?? (await openRequestId(content, authUid));
  const forget = () =>
    openRequests.update(authUid, (stored) =>
      Object.fromEntries(Object.entries(stored ?? {}).filter(([, open]) => open.id !== id)),
    );

  let mayHaveArrived = false;
  // The caller cancels what it ordered as soon as that is answered. The next press must not repeat it.
  withdrawal?.addEventListener('abort', () => {
    setLineWait(id, null);
    if (mayHaveArrived) forget();
  });

  async function sendAsUser(ending: AbortSignal): Promise<Reply> {
    if (getAuthUid() !== authUid) throw new NotSignedInError();
    const earlier = mayHaveArrived;
    mayHaveArrived = true;
    const onSent = setTimeout(() => setLineWait(id, null), SENDING_MS);
    try {
      return await send(id, ending);
    } catch (error) {
      // This attempt was never sent, but an earlier one may have arrived.
      if (failureOf(error).kind === 'notSent') mayHaveArrived = earlier;
      const isLineLost = isUndecided(error) && errorStatus(error) === null;
      // The notice promises that the work continues.
      const isWaiting = isLineLost && !ending.aborted && !withdrawal?.aborted;
      setLineWait(id, isWaiting ? (mayHaveArrived ? 'unanswered' : 'notSent') : null);
      throw error;
    } finally {
      clearTimeout(onSent);
    }
  }

  function rest(pauseMs: number, ending: AbortSignal): Promise<void> {
    const pausing = pause(pauseMs, ending, ['online']);
    return withdrawal && !mayHaveArrived ? untilAborted(withdrawal, pausing) : pausing;
  }

  async function sendWithinLimit(): Promise<Reply> {
    const startedAt = Date.now();
    try {
      return await withTimeout(limitMs, signal, (ending) => sendUntilAnswered(sendAsUser, rest, ending));
    } catch (error) {
      const hasSlept = Date.now() - startedAt > limitMs + WAKING_MS && isIdKnown(startedAt);
      if (!isTimeout(error) || !hasSlept) throw error;
      return sendWithinLimit();
    }
  }

  try {
    const reply = await sendWithinLimit();
    forget();
    return reply;
  } catch (error) {
    if (failureOf(error).kind === 'refused' && !signal?.aborted && !withdrawal?.aborted) forget();
    const hasGivenUp = isTimeout(error) || signal?.aborted;
    throw hasGivenUp && !mayHaveArrived ? new NotSentError('offline') : error;
  } finally {
    setLineWait(id, null);
    notifyMembershipAccountChanged();
  }
}

async function sendUntilAnswered<Reply>(
  send: (signal: AbortSignal) => Promise<Reply>,
  rest: (pauseMs: number, signal: AbortSignal) => Promise<void>,
  signal: AbortSignal,
): Promise<Reply> {
  let serverErrors = 0;
  for (let pauseMs = FIRST_PAUSE_MS; ; pauseMs = Math.min(2 * pauseMs, LONGEST_PAUSE_MS)) {
    try {
      return await send(signal);
    } catch (error) {
      signal.throwIfAborted();
      if (errorStatus(error) !== null) serverErrors += 1;
      if (!isUndecided(error) || serverErrors >= MAX_SERVER_ERRORS) throw error;
    }
    await rest(pauseMs, signal);
  }
}
