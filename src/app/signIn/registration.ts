import { asRecord } from '@/lib/values';
import { backendClient } from '@/platform/backendClient';
import { fitsNewPassword, samePassword } from '@/services/account/passwordRules';
import { errorText } from '@/services/api/errorText';
import { failureOf } from '@/services/api/failures';
import {
  clearPendingInvitation,
  readPendingInvitation,
  restorePendingInvitation,
} from '@/services/tasks/invitations';
import type { TextKey } from '@/texts/keys';
import { normalizeEmail, requireNoError, signInError } from '../account/credentials';
import { noteAcceptanceDue } from '../account/unacceptedSession';
import { codeOf, isComplete } from './codeBoxes';
import type { InvitationEntry } from './invitationEntry';
import { codeMailedEarlier, type MailedCode, type MailedCodes, newCode, requestCode } from './mailedCodes';
import { savePendingRecovery } from './pendingRecovery';
import {
  clearPendingSignupOtp,
  isSignupCodeSpent,
  noteSignupCode,
  readSignupForm,
  renewPendingSignupOtp,
  savePendingSignupOtp,
} from './pendingSignupOtp';
import { clearedFlags, type FieldName } from './signInState';
import type { SignInStore } from './signInStore';

export const sendSignupCode = (email: string, fallback: string): Promise<MailedCode> =>
  requestCode(
    backendClient.auth
      .resend({ type: 'signup', email: normalizeEmail(email) })
      .then(({ error }) => requireNoError(error, fallback)),
  );

/** Opens the code step for an address to which a code was sent. */
export function awaitSignupCode(
  { state, set }: SignInStore,
  codes: MailedCodes,
  address: string,
  code: MailedCode,
) {
  const codeEmail = normalizeEmail(address);
  const { displayName, email } = state();
  set({ busy: false, submitting: false, tab: 'register', registerStep: 'otp', codeEmail });
  const name = normalizeEmail(email) === codeEmail ? displayName.trim() : '';
  const form = { email: codeEmail, displayName: name, invitation: { ...readPendingInvitation('') } };
  savePendingSignupOtp(form, code.resendInSeconds);
  codes.awaitCode(code, 'otp_sent');
}

export function registration(store: SignInStore, codes: MailedCodes, invitation: InvitationEntry) {
  const { set, showAuthToast, t } = store;

  /** The first missing or invalid field, if any, with the message about it. */
  function findWrongField(): [FieldName, string] | null {
    const { displayName, email, password, confirmation } = store.state();
    if (!displayName.trim()) return ['displayName', t('display_name_required')];
    if (!email.trim()) return ['email', t('email_required')];
    if (!fitsNewPassword(password)) return ['password', t('password_length_hint')];
    if (!samePassword(password, confirmation)) return ['confirmation', t('password_mismatch')];
    return null;
  }

  /**
   * Signs in with the typed password. Resolves to false if there is none or it is wrong, and to null if the address isn't
   * confirmed or that remains unknown.
   */
  async function signInInstead(): Promise<boolean | null> {
    const { codeEmail, password } = store.state();
    if (!password) return false;
    try {
      await store.account().signIn(codeEmail, password);
      return true;
    } catch (error) {
      return failureOf((error as Error).cause).code === 'invalid_credentials' ? false : null;
    }
  }

  /** Signs the new account in. Otherwise resolves to what to tell the user, who has to log in. */
  async function confirmAddress(): Promise<TextKey<'auth'> | null> {
    const { boxes, codeEmail } = store.state();
    const wasSpent = isSignupCodeSpent();
    // Stored first, because the phone may end the app before the answer comes.
    noteSignupCode(true);
    const { data, error } = await backendClient.auth.verifyOtp({
      email: codeEmail,
      token: codeOf(boxes),
      type: 'signup',
    });
    if (!error) return data.session ? null : 'otp_success_login';
    const isLost = failureOf(error).kind === 'unknown';
    if (isLost || wasSpent) {
      const isSignedIn = await signInInstead();
      if (isSignedIn) return null;
      // A wrong password doesn't tell whether a lost code has arrived: the service may have that of another form.
      if (isSignedIn === false && !isLost) return 'login_to_continue';
    } else noteSignupCode(false);
    throw signInError(error, t('otp_invalid'));
  }

  /**
   * The service has kept the password of the first form that was sent for the address, maybe by a stranger. So the one
   * that was typed here is set again. Resolves to false if the user still has to choose one.
   */
  async function setPassword(): Promise<boolean> {
    const { password } = store.state();
    // A reload has emptied the form.
    if (!password) return false;
    try {
      await store.account().updatePassword(password);
      return true;
    } catch {
      return false;
    }
  }

  /** The name, too, is still that of the first form. */
  async function correctName(name: string): Promise<void> {
    const isFirst = asRecord(store.account().user?.user_metadata).display_name === name;
    if (!name || isFirst) return;
    await invitation.untilProfileMade();
    await store
      .account()
      .updateProfile({ display_name: name })
      .catch((error) => console.warn('[AuthPage] the corrected name was not saved:', error));
  }

  function askForPassword(): void {
    const { codeEmail, password, confirmation } = store.state();
    set({
      busy: false,
      submitting: false,
      recovering: true,
      registerStep: 'form',
      view: 'forgot',
      forgotStep: 'first',
      forgotEmail: codeEmail,
      newPassword: password,
      newConfirmation: confirmation,
    });
  }

  return {
    async handleRegister(): Promise<void> {
      const wrong = findWrongField();
      if (wrong) return store.refuse(...wrong);
      const refusal = store.state().agreed ? store.agreementRefusal() : t('agreement_required');
      if (refusal) return showAuthToast(refusal);
      const { displayName, email, password } = store.state();
      set({ submitting: true, busy: true });
      try {
        const pending = await invitation.validateInvitationField();
        // An invitation code that was removed from the form must not be bound after the confirmation.
        if (!pending) clearPendingInvitation();
        const { user, session } = await store.account().signUp(email, password, displayName);
        if (session) {
          await store.recordAgreementAcceptance('app_email_register');
          const told = await invitation.bindInvitationMessage(pending);
          showAuthToast(told || t('register_success'));
          set({ busy: false, arrival: 'registration' });
        } else if (user) {
          awaitSignupCode(store, codes, email, newCode);
        } else {
          set({ ...clearedFlags, submitting: false });
          showAuthToast(t('register_error'));
        }
      } catch (error) {
        const earlier = codeMailedEarlier(error);
        if (earlier) return awaitSignupCode(store, codes, email, earlier);
        await store.account().signOut();
        set({ ...clearedFlags, submitting: false });
        showAuthToast(errorText(error, t('register_failed')));
      }
    },

    async handleVerifySignupOtp(): Promise<void> {
      if (!isComplete(store.state().boxes)) return showAuthToast(t('otp_incomplete'));
      // A code works only once, so everything that is known to be missing is checked before it is used.
      const refusal = store.agreementRefusal();
      if (refusal) return showAuthToast(refusal);
      set({ submitting: true, busy: true });
      try {
        const toldAtLogin = await confirmAddress();
        if (toldAtLogin) {
          clearPendingSignupOtp();
          set({
            busy: false,
            registerStep: 'form',
            tab: 'login',
            identifier: store.state().codeEmail,
            submitting: false,
          });
          showAuthToast(t(toldAtLogin));
          return;
        }
        // The password comes first: without one, a failed acceptance would lock the user out.
        noteAcceptanceDue(true);
        const hasPassword = await setPassword();
        await store.recordAgreementAcceptance('app_email_register');
        // Before the steps that take long, during which the phone may end the app.
        if (!hasPassword) savePendingRecovery(store.state().codeEmail, 'first');
        const { displayName = '', invitation: entered = {} } = readSignupForm();
        restorePendingInvitation(entered);
        clearPendingSignupOtp();
        await correctName(displayName);
        const told = await invitation.bindInvitationMessage(readPendingInvitation(''));
        if (!hasPassword) {
          askForPassword();
          return showAuthToast(told || t('first_password_hint'));
        }
        showAuthToast(told || t('otp_success'));
        set({ busy: false, arrival: 'registration' });
      } catch (error) {
        set({ busy: false, submitting: false });
        showAuthToast(errorText(error, t('otp_invalid')));
      }
    },

    resendSignupOtp: (): Promise<void> =>
      codes.resendCode(async () => {
        // Before the call, too, since its answer may be lost and the mail still arrive.
        renewPendingSignupOtp(0);
        const code = await sendSignupCode(store.state().codeEmail, t('otp_resend_failed'));
        renewPendingSignupOtp(code.resendInSeconds);
        return code;
      }),

    backToForm(): void {
      clearPendingSignupOtp();
      set({ registerStep: 'form' });
      codes.clearBoxes();
    },
  };
}
