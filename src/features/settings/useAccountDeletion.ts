/*
 * Runs the deletion of an account for a dialog: it loads a preview, collects the password and the
 * acknowledgement, and submits. The password is verified first, and the result of that is what the
 * submission takes. Success leads to onDeleted, and so does a failed attempt if the account turns
 * out to be gone.
 */
import { useRef, useState } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { getAccessTokenSnapshot } from '@/platform/storedSession';
import {
  AccountDeletionApiError,
  deletionBlocker,
  fetchAccountDeletionPreview,
  submitAccountDeletion,
  verifyAccountDeletionPassword,
} from '@/services/account/accountDeletion';
import { isAccountDeleted } from '@/services/api/accessTokens';
import { failureOf } from '@/services/api/failures';

const codeOf = (error: unknown, fallback: string): string =>
  error instanceof AccountDeletionApiError ? error.code : fallback;

export function useAccountDeletion(onDeleted: (result: unknown) => Promise<void>) {
  const {
    data: preview,
    error: previewError,
    loading,
  } = useLatestLoad('preview', fetchAccountDeletionPreview);
  const [password, setPassword] = useState('');
  const [isAcknowledged, setAcknowledged] = useState(false);
  const [isSubmitting, setSubmitting] = useState(false);
  const [submitError, setSubmitError] = useState('');
  // Stays true over later attempts. If the first answer was lost and the second attempt is
  // refused, the account is still checked, because the first may have deleted it.
  const isOutcomeUnknown = useRef(false);
  const blocker = preview ? deletionBlocker(preview) : null;
  // A preview must have loaded, since a blocker is known only from it.
  const canSubmit = Boolean(preview) && !blocker && password !== '' && isAcknowledged && !isSubmitting;

  async function submit(): Promise<void> {
    if (!canSubmit) return;
    setSubmitting(true);
    setSubmitError('');
    // Kept, because the app may notice that the account is gone, and sign out, before the submission ends.
    const token = getAccessTokenSnapshot() ?? '';
    try {
      const result = await submitAccountDeletion(await verifyAccountDeletionPassword(password));
      setPassword('');
      await onDeleted(result);
    } catch (error) {
      // After a lost answer, the account may be deleted already. That can only be checked when the
      // device is online again.
      isOutcomeUnknown.current ||= failureOf(error).kind === 'unknown';
      if (isOutcomeUnknown.current && (await isAccountDeleted(token))) await onDeleted(null);
      else setSubmitError(codeOf(error, 'account_deletion_failed'));
    } finally {
      setSubmitting(false);
    }
  }

  return {
    preview,
    loading,
    blocker,
    errorCode:
      blocker ?? (previewError ? codeOf(previewError, 'account_deletion_preview_failed') : submitError),
    password,
    // An edit clears the submission error, but not a blocker or a failed preview, which take
    // precedence in errorCode.
    typePassword(text: string) {
      setPassword(text);
      setSubmitError('');
    },
    isAcknowledged,
    setAcknowledged,
    isSubmitting,
    canSubmit,
    submit,
  };
}
