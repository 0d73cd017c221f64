import { storedRecord } from '@/lib/storage/storedRecord';
import { asRecord, asText, finiteNumber } from '@/lib/values';
import { readAuthSnapshot } from '@/platform/storedSession';
import { CODE_LIFETIME_MS } from './pendingSignupOtp';

/**
 * The recovery of a forgotten password, or a new account that has none yet. It outlives the app, whose restart must
 * neither lose the step nor let the user in without a new password.
 */
interface PendingRecovery {
  email: string;
  step: 'otp' | 'reset' | 'first';
  savedAt: number;
  /** No other code is sent before this time. */
  cooldownUntil: number;
}

const stored = storedRecord<PendingRecovery>('vesaro-recovery-pending', (parsed) => {
  const { email, step, savedAt, cooldownUntil } = asRecord(parsed);
  if (!asText(email)) return null;
  return {
    email: asText(email),
    step: step === 'reset' || step === 'first' ? step : 'otp',
    savedAt: finiteNumber(savedAt) ?? 0,
    cooldownUntil: finiteNumber(cooldownUntil) ?? 0,
  };
});

export function savePendingRecovery(email: string, step: PendingRecovery['step'], resendInSeconds = 0): void {
  const savedAt = Date.now();
  stored.write({ email, step, savedAt, cooldownUntil: savedAt + resendInSeconds * 1000 });
}

export const clearPendingRecovery = (): void => {
  stored.remove();
};

/** Whether the session was opened by a mailed code, and its user still has to choose a password. */
export function awaitsNewPassword(pending = stored.read()): boolean {
  return pending !== null && pending.step !== 'otp' && readAuthSnapshot()?.email === pending.email;
}

/** The state with which the sign-in page continues a recovery. */
export function pendingRecoveryState(now = Date.now()) {
  const pending = stored.read();
  if (!pending) return {};
  const { email, step, savedAt, cooldownUntil } = pending;
  const recovering = awaitsNewPassword(pending);
  // "reset" is stored before the code is sent, so without a session the code may not have arrived.
  const awaitsCode = step !== 'first' && now < savedAt + CODE_LIFETIME_MS;
  if (!recovering && !awaitsCode) return {};
  return {
    view: 'forgot' as const,
    forgotStep: recovering ? step : ('otp' as const),
    forgotEmail: email,
    recovering,
    resendInSeconds: Math.max(0, Math.ceil((cooldownUntil - now) / 1000)),
  };
}
