import { createAccount } from '@/app/account/account';
import { sendRecoveryOtp, signIn, signUp, verifyRecoveryOtp } from '@/app/account/credentials';
import { createSignInFlow } from '@/app/signIn/signInFlow';
import { i18next } from '@/texts/setup';

/**
 * The logic of the sign-in page without rendering it, with a real account; `close` ends both, like a reload.
 */
export function openSignInPage(query = '') {
  history.replaceState(null, '', `${window.location.pathname}${query}`);
  const account = createAccount();
  const went: string[] = [];
  const flow = createSignInFlow({
    account: () => ({ ...account.state(), ...account, signIn, signUp, sendRecoveryOtp, verifyRecoveryOtp }),
    leaveFor: (path) => went.push(path),
    t: i18next.getFixedT(null, 'auth') as (key: string) => string,
  });
  const stops = [account.start(), account.subscribe(flow.accountChanged), flow.start()];
  return {
    flow,
    account,
    /** The paths that the page has navigated to. */
    went,
    said: () => flow.state().toast.message,
    close(): void {
      for (const stop of stops) stop();
    },
  };
}
