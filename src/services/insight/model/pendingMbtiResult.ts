import { storedRecord } from '@/lib/storage/storedRecord';
import { asRecord } from '@/lib/values';
import type { DatedMbtiResult } from './mbtiDimensions';

export const PENDING_MBTI_RESULT_KEY = 'pending_mbti_result';

/**
 * One result for the whole device. Without an `auth_id`, the test was taken while signed out, and belongs to
 * the next user who signs in.
 */
export const pendingMbtiResult = storedRecord(PENDING_MBTI_RESULT_KEY, asRecord);

/** Keeps a result until it is in the profile. Returns whether it was stored. */
export const savePendingMbtiResult = (result: DatedMbtiResult, authUid: string | null): boolean =>
  pendingMbtiResult.write({ ...result, auth_id: authUid ?? undefined });

/** The link that is sent to a friend. In the shell, the page's own origin would not work for them. */
export const mbtiInvitationUrl = (isNative: boolean, webHost: string): string =>
  `${isNative && webHost ? `https://${webHost}` : location.origin}/mbti/test.html`;
