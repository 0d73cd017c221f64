import { asList, asRecord, asText, isRecord, type JsonRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import type { RestFilters } from '@/services/api/backendRest';
import type { MbtiDimension, MbtiProfileFields } from './model/mbtiDimensions';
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

/**
 * Keeps a result on the device until it is saved in the `profile`, which is null if the stored one isn't known.
 * Returns whether that worked.
 */
export function keepMbtiResult(fields: MbtiProfileFields, profile: JsonRecord | null): boolean {
  const { mbti_type, mbti_dimensions } = (profile ?? {}) as Partial<MbtiProfileFields>;
  return savePendingMbtiResult(fields, getAuthUid(), profile ? { mbti_type, mbti_dimensions } : undefined);
}

/** Also null for a result that belongs to another account. */
export function loadPendingMbtiResult(): MbtiProfileFields | null {
  const { mbti_type, mbti_dimensions, auth_id } = pendingMbtiResult.read() ?? {};
  if (!asText(mbti_type) || !Array.isArray(mbti_dimensions)) return null;
  return auth_id && auth_id !== getAuthUid() ? null : { mbti_type: asText(mbti_type), mbti_dimensions };
}

/** Filters that match the account's row only while no other device has saved a result since the pending test. */
export function unchangedSinceTest(): RestFilters | undefined {
  const { replaced } = pendingMbtiResult.read() ?? {};
  if (!isRecord(replaced)) return undefined;
  const { mbti_type: type, mbti_dimensions: dimensions } = replaced;
  return {
    mbti_type: type ? `eq.${type}` : 'is.null',
    mbti_dimensions: dimensions ? `eq.${JSON.stringify(dimensions)}` : 'is.null',
  };
}

/** Call it when `saved` is in the profile. A newer result stays on the device. */
export function clearPendingMbtiResult(saved: MbtiProfileFields): void {
  if (JSON.stringify(loadPendingMbtiResult()) === JSON.stringify(saved)) pendingMbtiResult.remove();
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
