import { getAuthUid } from '@/platform/storedSession';
import type { AuthContextValue } from '@/state/auth';
import { clearPendingRecovery } from './pendingRecovery';
import { HOME, isSharedLink, redirectTarget } from './redirectTarget';
import { clearedFlags, type SignInState } from './signInState';
import type { Dependencies, SignInStore } from './signInStore';
import { forgetTypedTexts } from './typedTexts';

const PROFILE_WAIT_MS = 8000;
const SESSION_WAIT_MS = 5000;

type Marks = Pick<SignInState, 'busy' | 'recovering' | 'arrival'>;
type Known = Pick<AuthContextValue, 'user' | 'profile' | 'loading' | 'authReady'>;

/**
 * New accounts begin on the home page, and so do users who were already signed in when the page opened. A friend's
 * link also leads a new account to what it shares.
 */
function targetFor(arrival: SignInState['arrival'], redirect: string | null): string {
  const follows = arrival === 'login' || (arrival === 'registration' && isSharedLink(redirect ?? ''));
  return follows ? redirectTarget(redirect) : HOME;
}

/** The path that the page should lead to now; null while it has to stay. */
function destination(flags: Marks, known: Known, redirect: string | null): string | null {
  if (flags.busy || flags.recovering || !known.authReady || known.loading) return null;
  if (!known.user || !known.profile) return null;
  return targetFor(flags.arrival, redirect);
}

/** Runs the action once the condition has been true for `ms` milliseconds. */
function afterHolding(ms: number, action: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  return {
    stop,
    check(holds: boolean): void {
      if (!holds) stop();
      else
        timer ??= setTimeout(() => {
          timer = undefined;
          action();
        }, ms);
    },
  };
}

/**
 * Leaves the page when the account is ready. Call `check` whenever something that matters for
 * this may have changed.
 */
export function leaving(store: SignInStore, { leaveFor }: Dependencies) {
  let left = false;
  const redirect = new URLSearchParams(window.location.search).get('redirect');

  /** An account that was refused and signed out a moment ago can still be in the state. */
  function currentUser(): Known {
    const known = store.account();
    return known.user && getAuthUid() !== known.user.id ? { ...known, user: null } : known;
  }

  function navigateAfterAuth(path: string): void {
    left = true;
    forgetTypedTexts();
    // Whoever has signed in needs no recovery any more.
    if (store.state().arrival) clearPendingRecovery();
    store.set({ ...clearedFlags, submitting: false });
    const { message, visible } = store.state().toast;
    leaveFor(path, visible ? message : '');
  }

  const slowProfile = afterHolding(PROFILE_WAIT_MS, () => {
    console.warn('[AuthPage] profile load timeout, forcing navigation');
    navigateAfterAuth(targetFor(store.state().arrival, redirect));
  });
  const noSession = afterHolding(SESSION_WAIT_MS, () => {
    const registered = store.state().arrival === 'registration';
    store.set({ ...clearedFlags, submitting: false });
    if (registered) store.showAuthToast(store.t('register_no_session'));
  });

  return {
    check(): void {
      if (left) return;
      const flags = store.state();
      const known = currentUser();
      const path = destination(flags, known, redirect);
      if (path) {
        navigateAfterAuth(path);
        return;
      }
      const arrived = flags.arrival !== null && !flags.busy;
      slowProfile.check(arrived && known.user !== null && known.profile === null);
      noSession.check(arrived && known.authReady && !known.loading && known.user === null);
    },
    stop(): void {
      slowProfile.stop();
      noSession.stop();
    },
  };
}
