import { within } from '@/lib/async/timeLimit';
import type { JsonRecord } from '@/lib/values';
import { clearPendingMbtiResult, keepMbtiResult, type MbtiRouteState } from '@/services/insight/mbtiResult';
import type { MbtiProfileFields } from '@/services/insight/model/mbtiDimensions';

export type LogFailure = (error: unknown) => void;

const SAVE_WAIT_MS = 1500;

/**
 * The device gets its copy first, so that the result survives a failed, slow or interrupted write to the profile; a
 * slow one goes on when the page is left. Null when neither has kept it.
 */
export async function keepResult(
  fields: MbtiProfileFields,
  updateProfile: (patch: JsonRecord) => Promise<void>,
  logFailure: LogFailure,
): Promise<MbtiRouteState | null> {
  const pending = keepMbtiResult(fields) ? { mbtiPendingAt: Date.now() } : null;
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
