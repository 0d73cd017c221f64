import { asRecord, asText } from '@/lib/values';
import type { TextKey } from '@/texts/keys';
import { emptyBoxes } from './codeBoxes';
import type { SignInStore } from './signInStore';

export interface MailedCode {
  /** False if it was mailed earlier, less than a minute ago. */
  isNew: boolean;
  /** The service sends no other before that. */
  resendInSeconds: number;
}

export const newCode: MailedCode = { isNew: true, resendInSeconds: 60 };

/**
 * The code that was mailed already, if the service has refused to send another within a minute. Null for any other
 * failure. The hourly quota has the same error code, but then no mail was sent.
 */
export function codeMailedEarlier(error: unknown): MailedCode | null {
  const { code, message } = asRecord((error as Error).cause);
  const seconds = /(\d+) seconds/.exec(asText(message))?.[1];
  if (code !== 'over_email_send_rate_limit' || !seconds) return null;
  // The service rounds down.
  return { isNew: false, resendInSeconds: Number(seconds) + 1 };
}

export async function requestCode(request: Promise<unknown>): Promise<MailedCode> {
  try {
    await request;
    return newCode;
  } catch (error) {
    const earlier = codeMailedEarlier(error);
    if (!earlier) throw error;
    return earlier;
  }
}

export type MailedCodes = ReturnType<typeof mailedCodes>;

/** The code that registration and recovery send by mail, and the wait before another can be sent. */
export function mailedCodes({ state, set, step, showAuthToast, t }: SignInStore) {
  let cooldown: ReturnType<typeof setInterval> | undefined;

  function startResendCooldown(seconds: number): void {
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

  /** Prepares the form for the code, and tells that it was sent. */
  function awaitCode(
    { isNew, resendInSeconds }: MailedCode,
    told: TextKey<'auth'>,
    toldEarlier: TextKey<'auth'> = 'code_sent_earlier',
  ): void {
    clearBoxes();
    startResendCooldown(resendInSeconds);
    showAuthToast(t(isNew ? told : toldEarlier));
  }

  return {
    clearBoxes,
    awaitCode,

    async resendCode(send: () => Promise<MailedCode>): Promise<void> {
      if (state().resendInSeconds > 0) return;
      await step('otp_resend_failed', async () => awaitCode(await send(), 'otp_resent'));
    },

    start(): () => void {
      const { resendInSeconds } = state();
      if (resendInSeconds > 0) startResendCooldown(resendInSeconds);
      return () => clearInterval(cooldown);
    },
  };
}
