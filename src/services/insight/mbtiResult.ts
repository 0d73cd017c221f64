import { storedRecord } from '@/lib/storage/storedRecord';
import { asList, asRecord, asText } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import type { MbtiDimension, MbtiProfileFields } from './model/mbtiDimensions';

export const PENDING_MBTI_RESULT_KEY = 'pending_mbti_result';

export interface ResolvedMbtiResult {
  /** Empty when there is no result. */
  mbtiType: string;
  mbtiDimensions: MbtiDimension[];
}

/** The navigation state with which the test hands its outcome to the next screen. */
export interface MbtiRouteState {
  mbtiUpdatedAt?: number;
  mbtiPendingAt?: number;
  mbtiSaveError?: string;
}

/** One for the device. Without `auth_id` the test was taken signed out, and goes to whoever signs in. */
const pending = storedRecord(PENDING_MBTI_RESULT_KEY, asRecord);

/** Tells whether the storage took it. */
export const savePendingMbtiResult = (fields: MbtiProfileFields): boolean =>
  pending.write({ ...fields, auth_id: getAuthUid() ?? undefined });

/** Null also for a result that waits for another account. */
export function loadPendingMbtiResult(): MbtiProfileFields | null {
  const { mbti_type, mbti_dimensions, auth_id } = pending.read() ?? {};
  if (!asText(mbti_type) || !Array.isArray(mbti_dimensions)) return null;
  return auth_id && auth_id !== getAuthUid() ? null : { mbti_type: asText(mbti_type), mbti_dimensions };
}

export function clearPendingMbtiResult(): void {
  pending.remove();
}

/** The profile's own result, else the one that waits on the device. */
export function resolveMbtiResult(profile: object | null | undefined): ResolvedMbtiResult {
  const own = asRecord(profile);
  const hasOwn = asText(own.mbti_type) && asList(own.mbti_dimensions).length > 0;
  const fields = hasOwn ? (own as MbtiProfileFields) : loadPendingMbtiResult();
  return { mbtiType: fields?.mbti_type ?? '', mbtiDimensions: fields?.mbti_dimensions ?? [] };
}

export const hasMbtiResult = ({ mbtiType, mbtiDimensions }: ResolvedMbtiResult): boolean =>
  mbtiType !== '' && mbtiDimensions.length > 0;
