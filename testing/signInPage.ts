import { createAccount } from '@/app/account/account';
import { sendRecoveryOtp, signIn, signUp, verifyRecoveryOtp } from '@/app/account/credentials';
import { createSignInFlow } from '@/app/signIn/signInFlow';
import { i18next } from '@/texts/setup';

/** The sign-in page without its screen, over a real account; `close` ends both, like a reload would. */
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
    /** Where the page has led. */
    went,
    said: () => flow.state().toast.message,
    close(): void {
      for (const stop of stops) stop();
    },
  };
}
