import { isLongEnough } from '@/services/account/passwordRules';
import { errorText } from '@/services/api/errorText';
import { failureOf } from '@/services/api/failures';
import type { MailedCodes } from './mailedCodes';
import { awaitSignupCode, sendSignupCode } from './registration';
import type { SignInStore } from './signInStore';

export function passwordSignIn(store: SignInStore, codes: MailedCodes) {
  const { set, showAuthToast, refuse, t } = store;

  /** The password is right, but the registration's code was never entered. */
  async function continueRegistration(): Promise<void> {
    const { identifier: email, loginPassword: password } = store.state();
    const code = await sendSignupCode(email, t('otp_resend_failed'));
    set({ arrival: null, password, confirmation: password });
    awaitSignupCode(store, codes, email, code);
  }

  async function signIn(): Promise<void> {
    const { identifier, loginPassword } = store.state();
    set({ busy: true, arrival: 'login' });
    try {
      await store.account().signIn(identifier, loginPassword);
    } catch (error) {
      if (failureOf((error as Error).cause).code === 'email_not_confirmed') return continueRegistration();
      throw error;
    }
    await store.recordAgreementAcceptance(identifier.includes('@') ? 'app_email_login' : 'app_phone_login');
    showAuthToast(t('login_success'));
    set({ busy: false });
  }

  return {
    async handleLogin(): Promise<void> {
      const { identifier, loginPassword } = store.state();
      if (!identifier.trim()) return refuse('identifier', t('login_identifier_required'));
      if (!isLongEnough(loginPassword)) return refuse('loginPassword', t('password_min_length'));
      set({ submitting: true });
      try {
        store.requireAgreementsAccepted();
        await signIn();
      } catch (error) {
        set({ busy: false, arrival: null, submitting: false });
        showAuthToast(errorText(error, t('login_failed')));
      }
    },
  };
}
