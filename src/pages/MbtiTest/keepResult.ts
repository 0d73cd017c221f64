import type { JsonRecord } from '@/lib/values';
import {
  clearPendingMbtiResult,
  type MbtiRouteState,
  savePendingMbtiResult,
} from '@/services/insight/mbtiResult';
import type { MbtiProfileFields } from '@/services/insight/model/mbtiDimensions';

/**
 * The device gets its copy first, so that the result survives a failed or interrupted write to the profile.
 * Null when neither has kept it.
 */
export async function keepResult(
  fields: MbtiProfileFields,
  updateProfile: (patch: JsonRecord) => Promise<void>,
): Promise<MbtiRouteState | null> {
  const isPending = savePendingMbtiResult(fields);
  try {
    await updateProfile(fields);
    clearPendingMbtiResult();
    return { mbtiUpdatedAt: Date.now() };
  } catch (error) {
    console.warn('MBTI 结果保存到数据库失败，降级为本地暂存:', error);
    return isPending ? { mbtiPendingAt: Date.now() } : null;
  }
}
