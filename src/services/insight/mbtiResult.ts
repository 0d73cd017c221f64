import { asList, asRecord, asText } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import type { RestFilters } from '@/services/api/backendRest';
import type { DatedMbtiResult, MbtiDimension, MbtiProfileFields } from './model/mbtiDimensions';
import { pendingMbtiResult } from './model/pendingMbtiResult';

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

/** The unsaved results that the current user may see, the latest first. */
const pendingResults = () =>
  [...new Set([getAuthUid(), null])]
    .flatMap((owner) => {
      const record = pendingMbtiResult(owner);
      const { mbti_type, mbti_dimensions, mbti_tested_at, auth_id } = record.read() ?? {};
      if (!asText(mbti_type) || !Array.isArray(mbti_dimensions)) return [];
      // Earlier versions kept one record for all accounts, and named its owner there.
      if (auth_id && auth_id !== getAuthUid()) return [];
      const testedAt = asText(mbti_tested_at);
      const result: DatedMbtiResult = {
        mbti_type: asText(mbti_type),
        mbti_dimensions,
        ...(testedAt && { mbti_tested_at: testedAt }),
      };
      return { record, testedAt, result };
    })
    .sort((a, b) => b.testedAt.localeCompare(a.testedAt));

export const loadPendingMbtiResult = (): DatedMbtiResult | null => pendingResults()[0]?.result ?? null;

/** Filters that match the account's row only while it holds no result of a later test. */
export const olderMbtiResult = ({ mbti_tested_at: testedAt }: DatedMbtiResult): RestFilters =>
  testedAt
    ? { or: `(mbti_tested_at.is.null,mbti_tested_at.lt."${testedAt}")` }
    : { mbti_tested_at: 'is.null' };

/** Call it when `saved` is in the profile. A newer result stays on the device. */
export function clearPendingMbtiResult(saved: DatedMbtiResult): void {
  const pending = pendingResults();
  if (JSON.stringify(pending[0]?.result) !== JSON.stringify(saved)) return;
  for (const { record } of pending) record.remove();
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
