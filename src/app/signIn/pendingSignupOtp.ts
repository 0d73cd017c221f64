import { storedRecord } from '@/lib/storage/storedRecord';
import { asRecord, asText, finiteNumber, type JsonRecord } from '@/lib/values';

/**
 * A registration whose mailed code hasn't been entered yet. It is kept in local storage, because phones end the app
 * while its user reads the mail, and a new web view has no session storage.
 */
interface PendingSignupOtp {
  email: string;
  /** The name that was typed last. The service has that of the first form for the address. */
  displayName: string;
  /** The pending invitation of the form, which is otherwise lost when the app ends. */
  invitation: JsonRecord;
  expiresAt: number;
  /** No other code is sent before this time. */
  cooldownUntil: number;
  /** The code has been used, or may have been if the answer was lost. The service refuses it from then on. */
  isCodeSpent?: boolean;
}

export const CODE_LIFETIME_MS = 10 * 60_000;

const stored = storedRecord<PendingSignupOtp>('vesaro-otp-pending', (parsed) => {
  const record = asRecord(parsed);
  return {
    email: asText(record.email),
    displayName: asText(record.displayName),
    invitation: asRecord(record.invitation),
    expiresAt: finiteNumber(record.expiresAt) ?? 0,
    cooldownUntil: finiteNumber(record.cooldownUntil) ?? 0,
    isCodeSpent: record.isCodeSpent === true,
  };
});

/** The address that waits for its code, if any, and the seconds until another can be sent. */
export function readPendingSignupOtp(now = Date.now()): { email: string; resendIn: number } {
  const pending = stored.read();
  if (!pending) return { email: '', resendIn: 0 };
  return {
    email: pending.expiresAt > now ? pending.email : '',
    resendIn: Math.max(0, Math.ceil((pending.cooldownUntil - now) / 1000)),
  };
}

function timesOf(resendInSeconds: number): Pick<PendingSignupOtp, 'expiresAt' | 'cooldownUntil'> {
  const now = Date.now();
  return { expiresAt: now + CODE_LIFETIME_MS, cooldownUntil: now + resendInSeconds * 1000 };
}

export function savePendingSignupOtp(
  form: Pick<PendingSignupOtp, 'email' | 'displayName' | 'invitation'>,
  resendInSeconds: number,
): void {
  stored.write({ ...form, ...timesOf(resendInSeconds) });
}

/**
 * For another code to the same address. Whether the first one is spent stays noted: an address that is confirmed already
 * gets no mail.
 */
export function renewPendingSignupOtp(resendInSeconds: number): void {
  const pending = stored.read();
  if (pending) stored.write({ ...pending, ...timesOf(resendInSeconds) });
}

export const readSignupForm = (): Partial<PendingSignupOtp> => stored.read() ?? {};

export function noteSignupCode(isCodeSpent: boolean): void {
  const pending = stored.read();
  if (pending) stored.write({ ...pending, isCodeSpent });
}

export const isSignupCodeSpent = (): boolean => stored.read()?.isCodeSpent === true;

export const clearPendingSignupOtp = (): void => {
  stored.remove();
};
