import { within } from '@/lib/async/timeLimit';
import { clearPendingMbtiResult, keepMbtiResult, type MbtiRouteState } from '@/services/insight/mbtiResult';
import type { MbtiProfileFields } from '@/services/insight/model/mbtiDimensions';
import type { AuthContextValue } from '@/state/auth';

export type LogFailure = (error: unknown) => void;

const SAVE_WAIT_MS = 1500;

/**
 * Stores the result on the device first, so that it survives a failed, slow or interrupted write to the
 * profile. A slow write continues when the page is left. Resolves to null if neither has stored it.
 */
export async function keepResult(
  fields: MbtiProfileFields,
  { profile, profileStored, updateProfile }: AuthContextValue,
  logFailure: LogFailure,
): Promise<MbtiRouteState | null> {
  const pending = keepMbtiResult(fields, profileStored ? profile : null)
    ? { mbtiPendingAt: Date.now() }
    : null;
  const saved = updateProfile(fields).then(
    () => {
      clearPendingMbtiResult(fields);
      return { mbtiUpdatedAt: Date.now() };
    },
    (error) => {
      logFailure(error);
      return pending;
    },
  );
  return pending ? within(SAVE_WAIT_MS, saved, () => pending) : saved;
}
