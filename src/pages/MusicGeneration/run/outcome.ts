import { failureOf } from '@/services/api/failures';
import { friendlyErrorMessage, parseMembershipError, withReturnedPrice } from '@/services/membership/errors';
import { i18next } from '@/texts/setup';
import type { MusicResult } from './result';

export interface SettledSong {
  requestId: string;
  result?: MusicResult;
  error?: unknown;
  /** The job failed after it was accepted, so its price has been returned. */
  isReturned?: boolean;
}

export interface RunOutcome {
  total: number;
  results: MusicResult[];
  /** Songs that the server may still be making. */
  interruptedIds: string[];
  /** Songs to look for in the vault once before the run ends. */
  searchIds: string[];
  /** The first refusal of the membership service, else the first error. */
  error: unknown;
  hasReturned: boolean;
}

export const isCancel = (error: unknown): boolean =>
  error instanceof DOMException && error.name === 'AbortError';

/** A time-out or a lost connection, after which the job's outcome is unknown. */
export const isInterruption = (error: unknown): boolean =>
  failureOf(error).kind === 'unknown' || isCancel(error);

export function runOutcome(songs: readonly SettledSong[]): RunOutcome {
  const failures = songs.filter(({ result }) => !result);
  const refusal = failures.find(({ error }) => parseMembershipError(error));
  const idsOf = (some: SettledSong[]) => some.map(({ requestId }) => requestId);
  const interruptedIds = idsOf(failures.filter(({ error }) => isInterruption(error)));
  return {
    total: songs.length,
    results: songs.flatMap(({ result }) => result ?? []),
    interruptedIds,
    searchIds: songs.length === 1 && !refusal ? idsOf(failures) : interruptedIds,
    error: (refusal ?? failures[0])?.error,
    hasReturned: failures.some(({ isReturned }) => isReturned),
  };
}

/**
 * The messages for a run that has ended, after the search for missing songs has found `recovered` of them.
 */
export function outcomeMessages(outcome: RunOutcome, recovered: number): { error: string; notice: string } {
  const t = i18next.getFixedT(null, 'music');
  const { total, results, interruptedIds } = outcome;
  const refusal = isInterruption(outcome.error) ? '' : friendlyErrorMessage(outcome.error, '');
  const failed = total - results.length;

  function runError(): string {
    if (failed === 0 || recovered > 0) return refusal;
    if (results.length > 0) return `${results.length}/${total} 首生成成功 · ${refusal || `${failed} 首失败`}`;
    if (interruptedIds.length > 0) return [refusal, t('gen_err_interrupted')].filter(Boolean).join(' · ');
    return refusal || t('gen_err_platform');
  }
  const error = runError();
  const isReturned = error !== '' && outcome.hasReturned && recovered === 0;
  return {
    error: isReturned ? withReturnedPrice(error, 'uses') : error,
    notice: recovered > 0 ? t('gen_recovered') : '',
  };
}
