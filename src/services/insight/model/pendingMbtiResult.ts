import { type StoredRecord, storedRecord } from '@/lib/storage/storedRecord';
import { asRecord, type JsonRecord } from '@/lib/values';
import type { DatedMbtiResult } from './mbtiDimensions';

export const PENDING_MBTI_RESULT_KEY = 'pending_mbti_result';

/** The result of a test that was taken while signed out has no account, and belongs to the next user who signs in. */
export const pendingMbtiResult = (authUid: string | null): StoredRecord<JsonRecord> =>
  storedRecord(authUid ? `${PENDING_MBTI_RESULT_KEY}_${authUid}` : PENDING_MBTI_RESULT_KEY, asRecord);

/** Keeps a result until it is in the profile. Returns whether it was stored. */
export const savePendingMbtiResult = (result: DatedMbtiResult, authUid: string | null): boolean =>
  pendingMbtiResult(authUid).write(result);

/**
 * The link that is sent to a friend, whose test begins in the sender's language. In the shell, the page's own origin
 * would not work for them.
 */
export const mbtiInvitationUrl = (isNative: boolean, webHost: string, language: string): string =>
  `${isNative && webHost ? `https://${webHost}` : location.origin}/mbti/test.html?lang=${language}`;
