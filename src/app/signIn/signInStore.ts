import { listenerList } from '@/lib/async/listeners';
import { onWake } from '@/lib/dom/wakeEvents';
import {
  type AcceptanceChannel,
  acceptAppAgreements,
  type ClientPlatform,
} from '@/services/account/acceptance';
import { type AcceptedAgreement, fetchAppAgreements } from '@/services/account/agreements';
import { errorText } from '@/services/api/errorText';
import { readPendingInvitation } from '@/services/tasks/invitations';
import type { AuthContextValue } from '@/state/auth';
import type { TextKey } from '@/texts/keys';
import { recordAcceptance } from '../account/unacceptedSession';
import { readPendingSignupOtp } from './pendingSignupOtp';
import { type FieldName, type SignInState, startState } from './signInState';
import { keepTypedTexts } from './typedTexts';

export const TOAST_MS = 2500;

export interface Dependencies {
  account: () => AuthContextValue;
  /** Replaces the page with another one, over which the last toast stays visible. */
  leaveFor: (path: string, lastToast: string) => void;
  t: (key: TextKey<'auth'>, values?: Record<string, unknown>) => string;
}

export type SignInStore = ReturnType<typeof createSignInStore>;

/** The parts that all sign-in methods share: the page's state, its messages and the agreements. */
export function createSignInStore(dependencies: Dependencies) {
  const { account, t } = dependencies;
  let state = startState(readPendingInvitation(), readPendingSignupOtp());
  const { subscribe, notify } = listenerList();
  const toastTimers = new Set<ReturnType<typeof setTimeout>>();

  function set(patch: Partial<SignInState>): void {
    state = { ...state, ...patch };
    notify();
  }

  function showAuthToast(message: string): void {
    const toast = { message, visible: true };
    set({ toast });
    const timer = setTimeout(() => {
      toastTimers.delete(timer);
      // A newer message stays for its own time.
      if (state.toast === toast) set({ toast: { ...toast, visible: false } });
    }, TOAST_MS);
    toastTimers.add(timer);
  }

  function refuse(field: FieldName, message: string): void {
    set({ refused: { field } });
    showAuthToast(message);
  }

  /** Runs a step with the form locked. A failure shows a message and keeps everything that was typed. */
  async function step(fallback: TextKey<'auth'>, work: () => Promise<void>): Promise<void> {
    set({ submitting: true });
    try {
      await work();
    } catch (error) {
      showAuthToast(errorText(error, t(fallback)));
    } finally {
      set({ submitting: false });
    }
  }

  const acceptedAgreements = (): AcceptedAgreement[] =>
    state.agreements.map(({ slug, version }) => ({ slug, version }));

  /** Why nobody can sign in yet, or null. Also loads agreements again that couldn't be read. */
  function agreementRefusal(): string | null {
    reloadMissingAgreements();
    if (!state.agreementsLoaded) return 'APP 协议加载中，请稍后重试';
    return state.agreed ? null : '请先阅读并同意全部 APP 协议';
  }

  function requireAgreementsAccepted(): void {
    const refusal = agreementRefusal();
    if (refusal) throw new Error(refusal);
  }

  async function loadAgreements(): Promise<void> {
    const fail = (error: unknown) => {
      // An earlier request may fail after a repeated one has been answered.
      if (state.agreements.length > 0) return;
      set({ agreementsLoaded: true });
      showAuthToast(errorText(error, 'APP 协议加载失败，请稍后重试'));
    };
    set({ agreementsLoaded: false });
    try {
      set({ agreements: await fetchAppAgreements(fail), agreementsLoaded: true });
    } catch (error) {
      fail(error);
    }
  }

  function reloadMissingAgreements(): void {
    if (state.agreementsLoaded && state.agreements.length === 0) void loadAgreements();
  }

  return {
    t,
    account,
    state: () => state,
    subscribe,
    set,
    /** Called for everything that the user types or ticks. */
    type(patch: Partial<SignInState>): void {
      set({ ...patch, refused: null });
      keepTypedTexts(state);
    },
    showAuthToast,
    refuse,
    step,
    agreementRefusal,
    acceptedAgreements,
    requireAgreementsAccepted,
    reloadMissingAgreements,

    recordAgreementAcceptance: (channel: AcceptanceChannel, platform?: ClientPlatform): Promise<void> =>
      recordAcceptance(async () => {
        requireAgreementsAccepted();
        await acceptAppAgreements(acceptedAgreements(), channel, platform);
      }, account().signOut),

    start(): () => void {
      void loadAgreements();
      const stopWaking = onWake(['online', 'visible'], reloadMissingAgreements);
      return () => {
        stopWaking();
        for (const timer of toastTimers) clearTimeout(timer);
      };
    },
  };
}
