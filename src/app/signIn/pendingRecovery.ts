import { storedRecord } from '@/lib/storage/storedRecord';
import { asRecord, asText, finiteNumber } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { RESEND_AFTER_SECONDS } from './pendingSignupOtp';

/**
 * The recovery of a forgotten password. It survives a reload, which must neither lose the step nor let the
 * user in without a new password.
 */
interface PendingRecovery {
  email: string;
  step: 'otp' | 'reset';
  /** No other code is sent before this time. */
  cooldownUntil: number;
}

const stored = storedRecord<PendingRecovery>(
  'vesaro-recovery-pending',
  (parsed) => {
    const { email, step, cooldownUntil } = asRecord(parsed);
    if (!asText(email)) return null;
    return {
      email: asText(email),
      step: step === 'reset' ? 'reset' : 'otp',
      cooldownUntil: finiteNumber(cooldownUntil) ?? 0,
    };
  },
  () => sessionStorage,
);

export const savePendingRecovery = (email: string, step: PendingRecovery['step'], now = Date.now()): void => {
  stored.write({ email, step, cooldownUntil: now + RESEND_AFTER_SECONDS * 1000 });
};

export const clearPendingRecovery = (): void => {
  stored.remove();
};

/** The state with which the sign-in page continues a recovery. */
export function pendingRecoveryState(now = Date.now()) {
  const pending = stored.read();
  // Setting the new password requires the session that the code has opened.
  if (!pending || (pending.step === 'reset' && !getAuthUid())) return {};
  const { email, step, cooldownUntil } = pending;
  return {
    view: 'forgot' as const,
    forgotStep: step,
    forgotEmail: email,
    recovering: step === 'reset',
    resendInSeconds: Math.max(0, Math.ceil((cooldownUntil - now) / 1000)),
  };
}
