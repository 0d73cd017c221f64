import { emptyBoxes } from './codeBoxes';
import { RESEND_AFTER_SECONDS } from './pendingSignupOtp';
import type { SignInStore } from './signInStore';

export type MailedCodes = ReturnType<typeof mailedCodes>;

/** The code that registration and recovery send by mail, and the wait before another can be sent. */
export function mailedCodes({ state, set, step, showAuthToast, t }: SignInStore) {
  let cooldown: ReturnType<typeof setInterval> | undefined;

  function startResendCooldown(seconds = RESEND_AFTER_SECONDS): void {
    clearInterval(cooldown);
    const until = Date.now() + seconds * 1000;
    // Timers run late while the page is hidden, so each tick reads the clock.
    const tick = () => {
      const left = Math.max(0, Math.ceil((until - Date.now()) / 1000));
      if (left === 0) clearInterval(cooldown);
      set({ resendInSeconds: left });
    };
    cooldown = setInterval(tick, 1000);
    tick();
  }

  const clearBoxes = (): void => set({ boxes: emptyBoxes, boxesRound: state().boxesRound + 1 });

  /** Prepares the form for a code that was just sent. */
  function awaitCode(): void {
    clearBoxes();
    startResendCooldown();
  }

  return {
    clearBoxes,
    awaitCode,

    async resendCode(send: () => Promise<void>): Promise<void> {
      if (state().resendInSeconds > 0) return;
      await step('otp_resend_failed', async () => {
        await send();
        awaitCode();
        showAuthToast(t('otp_resent'));
      });
    },

    start(): () => void {
      const { resendInSeconds } = state();
      if (resendInSeconds > 0) startResendCooldown(resendInSeconds);
      return () => clearInterval(cooldown);
    },
  };
}
