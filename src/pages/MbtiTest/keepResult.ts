import { within } from '@/lib/async/timeLimit';
import { getAuthUid } from '@/platform/storedSession';
import { clearPendingMbtiResult, type MbtiRouteState } from '@/services/insight/mbtiResult';
import { justTested, type MbtiProfileFields } from '@/services/insight/model/mbtiDimensions';
import { savePendingMbtiResult } from '@/services/insight/model/pendingMbtiResult';
import type { AuthContextValue } from '@/state/auth';

export type LogFailure = (error: unknown) => void;

const SAVE_WAIT_MS = 1500;

/**
 * Stores the result on the device first, so that it survives a failed, slow or interrupted write to the
 * profile. A slow write continues when the page is left. Resolves to null if neither has stored it.
 */
export async function keepResult(
  fields: MbtiProfileFields,
  { updateProfile }: AuthContextValue,
  logFailure: LogFailure,
): Promise<MbtiRouteState | null> {
  const result = justTested(fields);
  const pending = savePendingMbtiResult(result, getAuthUid()) ? { mbtiPendingAt: Date.now() } : null;
  const saved = updateProfile(result).then(
    () => {
      clearPendingMbtiResult(result);
      return { mbtiUpdatedAt: Date.now() };
    },
    (error) => {
      logFailure(error);
      return pending;
    },
  );
  return pending ? within(SAVE_WAIT_MS, saved, () => pending) : saved;
}
