import { fitsNewPassword, samePassword } from '@/services/account/passwordRules';
import { failureOf } from '@/services/api/failures';
import { readPendingInvitation } from '@/services/tasks/invitations';
import { noteAcceptanceDue } from '../account/unacceptedSession';
import { codeOf, isComplete } from './codeBoxes';
import type { InvitationEntry } from './invitationEntry';
import { type MailedCode, type MailedCodes, requestCode } from './mailedCodes';
import { clearPendingRecovery, savePendingRecovery } from './pendingRecovery';
import type { SignInStore } from './signInStore';

export function recovery(store: SignInStore, codes: MailedCodes, invitation: InvitationEntry) {
  const { set, showAuthToast, refuse, step, t } = store;
  /** The answer to the code was lost. If the code had arrived, the service refuses it from then on. */
  let mayBeSpent = false;

  async function sendCode(email: string): Promise<MailedCode> {
    const code = await requestCode(store.account().sendRecoveryOtp(email));
    if (code.isNew) mayBeSpent = false;
    savePendingRecovery(email, 'otp', code.resendInSeconds);
    return code;
  }

  function openLogin(): void {
    set({
      recovering: false,
      newPassword: '',
      newConfirmation: '',
      forgotStep: 'email',
      view: 'auth',
      tab: 'login',
      identifier: store.state().forgotEmail,
    });
  }

  /** Signs the user out, whom the mailed code has signed in. If the app is closed meanwhile, its next start does that. */
  async function endSession(): Promise<void> {
    noteAcceptanceDue(true);
    clearPendingRecovery();
    await store.account().signOut();
    noteAcceptanceDue(false);
    openLogin();
  }

  return {
    openRecovery(): void {
      const { identifier } = store.state();
      set({ view: 'forgot', forgotStep: 'email', forgotEmail: identifier.includes('@') ? identifier : '' });
    },

    async sendRecoveryCode(): Promise<void> {
      const email = store.state().forgotEmail.trim().toLowerCase();
      if (!email) return refuse('forgotEmail', t('email_required'));
      await step('forgot_send_failed', async () => {
        const code = await sendCode(email);
        set({ forgotEmail: email, forgotStep: 'otp' });
        codes.awaitCode(code, 'forgot_otp_sent');
      });
    },

    resendRecoveryCode: (): Promise<void> =>
      codes.resendCode(() => {
        const { forgotEmail } = store.state();
        // The answer may be lost and the mail still arrive.
        savePendingRecovery(forgotEmail, 'otp');
        return sendCode(forgotEmail);
      }),

    async verifyRecoveryCode(): Promise<void> {
      const { boxes, forgotEmail, resendInSeconds } = store.state();
      if (!isComplete(boxes)) return showAuthToast(t('otp_incomplete'));
      await step('forgot_verify_failed', async () => {
        set({ recovering: true });
        // Stored before the code signs the user in: a reload from then on must ask for the new password.
        savePendingRecovery(forgotEmail, 'reset', resendInSeconds);
        try {
          await store.account().verifyRecoveryOtp(forgotEmail, codeOf(boxes));
        } catch (error) {
          set({ recovering: false });
          savePendingRecovery(forgotEmail, 'otp', store.state().resendInSeconds);
          const { kind } = failureOf((error as Error).cause);
          if (kind === 'refused' && mayBeSpent) {
            return codes.awaitCode(
              await sendCode(forgotEmail),
              'forgot_code_renewed',
              'forgot_verify_failed',
            );
          }
          mayBeSpent ||= kind === 'unknown';
          throw error;
        }
        set({ forgotStep: 'reset' });
      });
    },

    async handleResetPassword(): Promise<void> {
      const { newPassword, newConfirmation, forgotStep } = store.state();
      if (!fitsNewPassword(newPassword)) return refuse('newPassword', t('password_length_invalid'));
      if (!samePassword(newPassword, newConfirmation))
        return refuse('newConfirmation', t('password_mismatch'));
      await step('forgot_reset_failed', async () => {
        await store.account().updatePassword(newPassword);
        if (forgotStep === 'first') {
          clearPendingRecovery();
          const told = await invitation.bindInvitationMessage(readPendingInvitation(''));
          // Before the page is left, which takes the toast along.
          showAuthToast(told || t('otp_success'));
          set({ recovering: false, arrival: 'registration' });
          return;
        }
        await endSession();
        showAuthToast(t('forgot_reset_success'));
      });
    },

    /** A new password can't be set once the session has ended, for example in another tab. */
    leaveEndedSession(): void {
      const { user, authReady, loading } = store.account();
      const { recovering, forgotStep } = store.state();
      if (recovering && forgotStep !== 'otp' && authReady && !loading && !user) openLogin();
    },

    async backToLogin(): Promise<void> {
      codes.clearBoxes();
      if (!store.state().recovering) {
        clearPendingRecovery();
        return set({ view: 'auth', forgotStep: 'email' });
      }
      set({ submitting: true });
      await endSession();
      set({ submitting: false });
    },
  };
}
