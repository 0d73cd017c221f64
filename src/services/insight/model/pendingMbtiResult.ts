import { storedRecord } from '@/lib/storage/storedRecord';
import { asRecord } from '@/lib/values';
import type { MbtiProfileFields } from './mbtiDimensions';

export const PENDING_MBTI_RESULT_KEY = 'pending_mbti_result';

/** One for the device. Without `auth_id` the test was taken signed out, and goes to whoever signs in. */
export const pendingMbtiResult = storedRecord(PENDING_MBTI_RESULT_KEY, asRecord);

/** Tells whether the storage took it. */
export const savePendingMbtiResult = (fields: MbtiProfileFields, authUid: string | null): boolean =>
  pendingMbtiResult.write({ ...fields, auth_id: authUid ?? undefined });

/** What a friend is sent. The phone shell's own origin would mean nothing to them. */
export const mbtiInvitationUrl = (isNative: boolean, webHost: string): string =>
  `${isNative && webHost ? `https://${webHost}` : location.origin}/mbti/test.html`;
