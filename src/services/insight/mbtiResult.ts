import { asList, asRecord, asText } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import type { RestFilters } from '@/services/api/backendRest';
import type { DatedMbtiResult, MbtiDimension, MbtiProfileFields } from './model/mbtiDimensions';
import { pendingMbtiResult, savePendingMbtiResult } from './model/pendingMbtiResult';

export interface ResolvedMbtiResult {
  /** Empty when there is no result. */
  mbtiType: string;
  mbtiDimensions: MbtiDimension[];
}

/** The router state in which the test passes its outcome to the next screen. */
export interface MbtiRouteState {
  mbtiUpdatedAt?: number;
  mbtiPendingAt?: number;
  mbtiSaveError?: string;
}

function readPendingResult(owner: string | null): DatedMbtiResult | null {
  const { mbti_type, mbti_dimensions, mbti_tested_at, auth_id } = pendingMbtiResult(owner).read() ?? {};
  if (!asText(mbti_type) || !Array.isArray(mbti_dimensions)) return null;
  // Earlier versions kept one record for all accounts, and named its owner there.
  if (auth_id && auth_id !== getAuthUid()) return null;
  return {
    mbti_type: asText(mbti_type),
    mbti_dimensions,
    ...(asText(mbti_tested_at) && { mbti_tested_at: asText(mbti_tested_at) }),
  };
}

/**
 * The current user's unsaved result. One without an account becomes theirs here, so that it never reaches the next
 * account as well; of two, the later one counts.
 */
export function loadPendingMbtiResult(): DatedMbtiResult | null {
  const authUid = getAuthUid();
  const own = readPendingResult(authUid);
  const unowned = authUid && readPendingResult(null);
  if (!unowned) return own;
  const isOlder = own && (unowned.mbti_tested_at ?? '') <= (own.mbti_tested_at ?? '');
  const latest = isOlder ? own : unowned;
  if (savePendingMbtiResult(latest, authUid)) pendingMbtiResult(null).remove();
  return latest;
}

/** Filters that match the account's row only while it holds no result of a later test. */
export const olderMbtiResult = ({ mbti_tested_at: testedAt }: DatedMbtiResult): RestFilters =>
  testedAt
    ? { or: `(mbti_tested_at.is.null,mbti_tested_at.lt."${testedAt}")` }
    : { mbti_tested_at: 'is.null' };

/** Call it when `saved` is in the profile. A newer result stays on the device. */
export function clearPendingMbtiResult(saved: DatedMbtiResult): void {
  if (JSON.stringify(loadPendingMbtiResult()) !== JSON.stringify(saved)) return;
  pendingMbtiResult(getAuthUid()).remove();
}

/** The result that is still unsaved on the device, which is the newer one, else the profile's. */
export function resolveMbtiResult(profile: object | null | undefined): ResolvedMbtiResult {
  const own = asRecord(profile);
  const hasOwn = asText(own.mbti_type) && asList(own.mbti_dimensions).length > 0;
  const fields = loadPendingMbtiResult() ?? (hasOwn ? (own as MbtiProfileFields) : null);
  return { mbtiType: fields?.mbti_type ?? '', mbtiDimensions: fields?.mbti_dimensions ?? [] };
}

export const hasMbtiResult = ({ mbtiType, mbtiDimensions }: ResolvedMbtiResult): boolean =>
  mbtiType !== '' && mbtiDimensions.length > 0;
