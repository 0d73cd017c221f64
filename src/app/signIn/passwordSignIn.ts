import { isLongEnough } from '@/services/account/passwordRules';
import { errorText } from '@/services/api/errorText';
import type { SignInStore } from './signInStore';

export function passwordSignIn(store: SignInStore) {
  const { set, showAuthToast, t } = store;

  return {
    async handleLogin(): Promise<void> {
      const { identifier, loginPassword } = store.state();
      if (!identifier.trim()) return showAuthToast(t('login_identifier_required'));
      if (!isLongEnough(loginPassword)) return showAuthToast(t('password_min_length'));
      set({ submitting: true });
      try {
        store.requireAgreementsAccepted();
        set({ busy: true, arrival: 'login' });
        await store.account().signIn(identifier, loginPassword);
        await store.recordAgreementAcceptance(
          identifier.includes('@') ? 'app_email_login' : 'app_phone_login',
        );
        showAuthToast(t('login_success'));
        set({ busy: false });
      } catch (error) {
        set({ busy: false, arrival: null, submitting: false });
        showAuthToast(errorText(error, t('login_failed')));
      }
    },
  };
}
