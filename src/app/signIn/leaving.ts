import { getAuthUid } from '@/platform/storedSession';
import type { AuthContextValue } from '@/state/auth';
import { HOME, redirectTarget } from './redirectTarget';
import { noMarks, type SignInState } from './signInState';
import type { Dependencies, SignInStore } from './signInStore';

const PROFILE_WAIT_MS = 8000;
const SESSION_WAIT_MS = 5000;

type Marks = Pick<SignInState, 'busy' | 'recovering' | 'arrival'>;
type Known = Pick<AuthContextValue, 'user' | 'profile' | 'loading' | 'authReady'>;

/** Where the page leads now; null while it has to stay. */
function destination(marks: Marks, known: Known, redirect: string | null): string | null {
  if (marks.busy || marks.recovering || !known.authReady || known.loading) return null;
  if (!known.user || !known.profile) return null;
  // Whoever was signed in before and only came by goes home, like a new account.
  return marks.arrival === 'login' ? redirectTarget(redirect) : HOME;
}

/** Runs the action once the condition has held for the time. */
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

/** Leaves the page when the account is ready; `look` is called whenever something about it may have changed. */
export function leaving(desk: SignInStore, { leaveFor }: Dependencies) {
  let left = false;
  const redirect = new URLSearchParams(window.location.search).get('redirect');

  /** The screen can still show an account that was refused and signed out a moment ago. */
  function currentUser(): Known {
    const known = desk.account();
    return known.user && getAuthUid() !== known.user.id ? { ...known, user: null } : known;
  }

  function navigateAfterAuth(path: string): void {
    left = true;
    desk.set({ ...noMarks, submitting: false });
    const { message, visible } = desk.state().toast;
    leaveFor(path, visible ? message : '');
  }

  const slowProfile = afterHolding(PROFILE_WAIT_MS, () => {
    console.warn('[AuthPage] profile load timeout, forcing navigation');
    navigateAfterAuth(desk.state().arrival === 'login' ? redirectTarget(redirect) : HOME);
  });
  const noSession = afterHolding(SESSION_WAIT_MS, () => {
    const registered = desk.state().arrival === 'registration';
    desk.set({ ...noMarks, submitting: false });
    if (registered) desk.showAuthToast(desk.t('register_no_session'));
  });

  return {
    look(): void {
      if (left) return;
      const marks = desk.state();
      const known = currentUser();
      const path = destination(marks, known, redirect);
      if (path) {
        navigateAfterAuth(path);
        return;
      }
      const arrived = marks.arrival !== null && !marks.busy;
      slowProfile.check(arrived && known.user !== null && known.profile === null);
      noSession.check(arrived && known.authReady && !known.loading && known.user === null);
    },
    stop(): void {
      slowProfile.stop();
      noSession.stop();
    },
  };
}
