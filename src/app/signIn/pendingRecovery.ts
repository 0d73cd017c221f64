import { storedRecord } from '@/lib/storage/storedRecord';
import { asRecord, asText, finiteNumber } from '@/lib/values';
import { readAuthSnapshot } from '@/platform/storedSession';

/**
 * The recovery of a forgotten password, or a new account that has none yet. It survives a reload, which must neither
 * lose the step nor let the user in without a new password.
 */
interface PendingRecovery {
  email: string;
  step: 'otp' | 'reset' | 'first';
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
      step: step === 'reset' || step === 'first' ? step : 'otp',
      cooldownUntil: finiteNumber(cooldownUntil) ?? 0,
    };
  },
  () => sessionStorage,
);

export const savePendingRecovery = (
  email: string,
  step: PendingRecovery['step'],
  resendInSeconds = 0,
): void => {
  stored.write({ email, step, cooldownUntil: Date.now() + resendInSeconds * 1000 });
};

export const clearPendingRecovery = (): void => {
  stored.remove();
};

/** The state with which the sign-in page continues a recovery. */
export function pendingRecoveryState(now = Date.now()) {
  const pending = stored.read();
  if (!pending) return {};
  const { email, step, cooldownUntil } = pending;
  // The new password belongs to the session that the code has opened. Without it, or in another account's, the record
  // is of no use any more.
  if (step !== 'otp' && readAuthSnapshot()?.email !== email) {
    clearPendingRecovery();
    return {};
  }
  return {
    view: 'forgot' as const,
    forgotStep: step,
    forgotEmail: email,
    recovering: step !== 'otp',
    resendInSeconds: Math.max(0, Math.ceil((cooldownUntil - now) / 1000)),
  };
}
