import { asRecord, asText } from '@/lib/values';
import { backendClient } from '@/platform/backendClient';
import { isNativeAndroid } from '@/platform/bridge';
import { startPhoneOneTapAuth } from '@/services/account/phoneLogin';
import { errorText } from '@/services/api/errorText';
import type { PendingInvitation } from '@/services/tasks/invitations';
import { requireNoError } from '../account/credentials';
import type { InvitationEntry } from './invitationEntry';
import type { SignInStore } from './signInStore';

const maskPhoneNumber = (number: string): string =>
  number.length >= 7 ? `${number.slice(0, 3)}****${number.slice(-4)}` : number;

/**
 * The first registration of a number needs a name. The format of the refusal depends on the
 * layer that threw it.
 */
function isDisplayNameRequiredError(error: unknown): boolean {
  const thrown = asRecord(error);
  const detail = asRecord(thrown.detail ?? asRecord(asRecord(thrown.response).data).detail);
  const code = detail.code ?? thrown.code;
  const message = asText(detail.message ?? thrown.message);
  return code === 'DisplayNameRequired' || message.includes('Display name is required');
}

export function phoneSignIn(store: SignInStore, invitation: InvitationEntry) {
  const { set, showAuthToast, t } = store;

  /** A wrong invitation code doesn't prevent the sign-in; its message is shown last. */
  async function invitationIfAny(): Promise<{ pending: PendingInvitation | null; complaint: string }> {
    try {
      return { pending: await invitation.validateInvitationField(), complaint: '' };
    } catch (error) {
      return { pending: null, complaint: errorText(error, t('invitation_invalid')) };
    }
  }

  return {
    async handlePhoneOneTap(): Promise<void> {
      const refusal = store.agreementRefusal();
      if (refusal) return showAuthToast(refusal);
      if (!isNativeAndroid()) return showAuthToast(t('phone_auth_native_only'));
      set({ verifying: true, busy: true });
      try {
        const { pending, complaint } = await invitationIfAny();
        const name = store.state().displayName.trim() || undefined;
        const verified = await startPhoneOneTapAuth(store.acceptedAgreements(), name);
        const { access_token, refresh_token } = verified?.session ?? {};
        if (!access_token || !refresh_token) throw new Error(t('phone_auth_session_missing'));
        const { error } = await backendClient.auth.setSession({ access_token, refresh_token });
        requireNoError(error, t('phone_auth_fallback'));
        await store.recordAgreementAcceptance('app_phone_login', 'android');
        const told = pending ? await invitation.bindInvitationMessage(pending) : complaint;
        set({ arrival: 'login' });
        const phone = maskPhoneNumber(asText(verified.phoneNumber));
        showAuthToast(told || t('phone_auth_success', { phone }));
      } catch (error) {
        const isNameMissing = isDisplayNameRequiredError(error);
        set({ tab: 'phone', asksName: isNameMissing || store.state().asksName });
        showAuthToast(
          isNameMissing ? t('phone_display_name_required') : errorText(error, t('phone_auth_fallback')),
        );
      } finally {
        set({ busy: false, verifying: false });
      }
    },
  };
}
