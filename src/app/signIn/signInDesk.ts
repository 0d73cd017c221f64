import { latestOnly } from '../../lib/latestOnly';
import { wait } from '../../lib/timeLimit';
import { backendClient } from '../../platform/backendClient';
import {
  type AcceptanceChannel,
  type AcceptedAgreement,
  acceptAppAgreements,
  type ClientPlatform,
  fetchAppAgreements,
} from '../../services/agreements';
import { errorText } from '../../services/errorText';
import {
  bindInvitation,
  type PendingInvitation,
  readPendingInvitation,
  savePendingInvitation,
  validateInvitationCode,
} from '../../services/invitations';
import type { AuthContextValue } from '../../state/auth';
import type { TextKey } from '../../texts/keys';
import { emptyBoxes } from './codeBoxes';
import { RESEND_AFTER_SECONDS, readPendingSignupOtp } from './pendingSignupOtp';
import { type SignInState, startState } from './signInState';

export const TOAST_MS = 2500;
const PROFILE_WAIT_MS = 8000;
const PROFILE_LOOK_MS = 100;

export interface Surroundings {
  account: () => AuthContextValue;
  /** Leaves the page for a path, in place of it in the history. What was said last can still be read there. */
  leaveFor: (path: string, lastWord: string) => void;
  t: (key: TextKey<'auth'>, values?: Record<string, unknown>) => string;
}

export type SignInDesk = ReturnType<typeof createSignInDesk>;

/** What every way in shares: the page's state, its messages, agreements, invitation and mailed codes. */
export function createSignInDesk(surroundings: Surroundings) {
  const { account, t } = surroundings;
  let state = startState(readPendingInvitation(), readPendingSignupOtp());
  const listeners = new Set<() => void>();
  const toastTimers = new Set<ReturnType<typeof setTimeout>>();
  const validations = latestOnly();
  let runningCheck: { code: string; outcome: Promise<PendingInvitation | null> } | null = null;
  let cooldown: ReturnType<typeof setInterval> | undefined;

  function set(patch: Partial<SignInState>): void {
    state = { ...state, ...patch };
    for (const listener of listeners) listener();
  }

  function showAuthToast(message: string): void {
    set({ toast: { message, visible: true } });
    const timer = setTimeout(() => {
      toastTimers.delete(timer);
      set({ toast: { ...state.toast, visible: false } });
    }, TOAST_MS);
    toastTimers.add(timer);
  }

  function startResendCooldown(seconds = RESEND_AFTER_SECONDS): void {
    clearInterval(cooldown);
    const until = Date.now() + seconds * 1000;
    // Ticks are late while the page is hidden, so each looks at the clock.
    const tick = () => {
      const left = Math.max(0, Math.ceil((until - Date.now()) / 1000));
      if (left === 0) clearInterval(cooldown);
      set({ resendInSeconds: left });
    };
    cooldown = setInterval(tick, 1000);
    tick();
  }

  const agreementsMissing = () => !state.agreementsLoaded || state.agreements.length === 0;
  const acceptedAgreements = (): AcceptedAgreement[] =>
    state.agreements.map(({ slug, version }) => ({ slug, version }));

  /** Why nobody can come in yet, or null. */
  function agreementRefusal(): string | null {
    if (agreementsMissing()) return 'APP 协议加载中，请稍后重试';
    return state.agreed ? null : '请先阅读并同意全部 APP 协议';
  }

  function requireAgreementsAccepted(): void {
    const refusal = agreementRefusal();
    if (refusal) throw new Error(refusal);
  }

  async function loadAgreements(): Promise<void> {
    try {
      set({ agreements: await fetchAppAgreements(), agreementsLoaded: true });
    } catch (error) {
      set({ agreementsLoaded: true });
      showAuthToast(errorText(error, 'APP 协议加载失败，请稍后重试'));
    }
  }

  async function checkInvitation(code: string): Promise<PendingInvitation | null> {
    const isCurrent = validations.begin();
    set({ validatingInvitation: true });
    try {
      const invitation = await validateInvitationCode(code);
      if (!isCurrent()) return null;
      const pendingInvitation = savePendingInvitation(invitation.code, state.pendingInvitation);
      set({ invitation, pendingInvitation, invitationCode: invitation.code });
      return pendingInvitation;
    } catch (error) {
      if (isCurrent()) set({ invitation: null });
      throw error;
    } finally {
      if (isCurrent()) {
        runningCheck = null;
        set({ validatingInvitation: false });
      }
    }
  }

  /**
   * Checks the typed code and keeps it; gives nothing without one, or when it was changed meanwhile. Leaving the
   * field and sending the form ask for the same check at almost the same time, so they share it.
   */
  async function validateInvitationField(): Promise<PendingInvitation | null> {
    const code = state.invitationCode.trim();
    if (!code) return null;
    if (runningCheck?.code !== code) runningCheck = { code, outcome: checkInvitation(code) };
    return runningCheck.outcome;
  }

  function dropCheck(): void {
    validations.end();
    runningCheck = null;
  }

  async function endSignIn(): Promise<void> {
    const { error } = await backendClient.auth.signOut().catch((failure: unknown) => ({ error: failure }));
    // The client keeps a sign-in that the server didn't end.
    if (error) await account().signOut();
  }

  /** An invitation is bound to the profile, which a new account gets only after its sign-in. */
  async function profileMade(): Promise<void> {
    const latest = Date.now() + PROFILE_WAIT_MS;
    while (!account().profile && Date.now() < latest) await wait(PROFILE_LOOK_MS);
  }

  return {
    t,
    account,
    state: () => state,
    set,
    showAuthToast,
    startResendCooldown,
    agreementsMissing,
    agreementRefusal,
    acceptedAgreements,
    requireAgreementsAccepted,
    validateInvitationField,
    endSignIn,

    subscribe(listener: () => void): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },

    emptyBoxes: (): void => set({ boxes: emptyBoxes, boxesRound: state.boxesRound + 1 }),

    typeInvitationCode(text: string): void {
      dropCheck();
      set({ invitationCode: text, invitation: null, validatingInvitation: false });
    },

    /** Nobody enters without a recorded acceptance: when it fails, the fresh sign-in ends again. */
    async recordAgreementAcceptance(channel: AcceptanceChannel, platform?: ClientPlatform): Promise<void> {
      try {
        requireAgreementsAccepted();
        await acceptAppAgreements(acceptedAgreements(), channel, platform);
      } catch (error) {
        await endSignIn();
        throw error;
      }
    },

    /** Binds the invitation to the new account; gives what there is to say about it. */
    async bindInvitationMessage(pending: PendingInvitation | null): Promise<string> {
      if (!pending) return '';
      await profileMade();
      try {
        const { status } = await bindInvitation(pending);
        return t(status === 'qualified' ? 'invitation_bound' : 'invitation_under_review');
      } catch (error) {
        return errorText(error, t('invitation_bind_failed'));
      }
    },

    start(): () => void {
      void loadAgreements();
      validateInvitationField().catch(() => {});
      if (state.resendInSeconds > 0) startResendCooldown(state.resendInSeconds);
      return () => {
        clearInterval(cooldown);
        for (const timer of toastTimers) clearTimeout(timer);
        dropCheck();
      };
    },
  };
}
