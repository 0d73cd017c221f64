import { asRecord } from '@/lib/values';
import { optionalNumber } from './fields';

const requestErrorStatus = (error: unknown): number | null => optionalNumber(asRecord(error).status) ?? null;

/** The outcome is unknown: the server may have carried the request out. A 429 is a definite refusal. */
export function isTransientRequestError(error: unknown): boolean {
  const status = requestErrorStatus(error);
  return status === null || status === 408 || status === 425 || status >= 500;
}
