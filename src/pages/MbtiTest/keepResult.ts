import type { JsonRecord } from '@/lib/values';
import {
  clearPendingMbtiResult,
  type MbtiRouteState,
  savePendingMbtiResult,
} from '@/services/insight/mbtiResult';
import type { MbtiProfileFields } from '@/services/insight/model/mbtiDimensions';

export type LogFailure = (error: unknown) => void;

/**
 * The device gets its copy first, so that the result survives a failed or interrupted write to the profile.
 * Null when neither has kept it.
 */
export async function keepResult(
  fields: MbtiProfileFields,
  updateProfile: (patch: JsonRecord) => Promise<void>,
  logFailure: LogFailure,
): Promise<MbtiRouteState | null> {
  const isPending = savePendingMbtiResult(fields);
  try {
    await updateProfile(fields);
    clearPendingMbtiResult();
    return { mbtiUpdatedAt: Date.now() };
  } catch (error) {
    logFailure(error);
    return isPending ? { mbtiPendingAt: Date.now() } : null;
  }
}
