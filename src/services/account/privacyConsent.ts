import { storedRecord } from '@/lib/storage/storedRecord';
import { asRecord } from '@/lib/values';
import { isNativePlatform } from '@/platform/bridge';

/** Whether the privacy policy was accepted on this device; it outlives every account. */
export interface PrivacyConsent {
  version: string;
  /** ISO 8601. */
  acceptedAt: string;
  platform: 'native' | 'web';
}

function acceptConsent(parsed: unknown): PrivacyConsent | null {
  const { version, acceptedAt, platform } = asRecord(parsed);
  if (typeof version !== 'string' || typeof acceptedAt !== 'string') return null;
  return platform === 'native' || platform === 'web' ? { version, acceptedAt, platform } : null;
}

const consent = storedRecord('vesaro_privacy_consent_v1', acceptConsent);

export const readPrivacyConsent = (): PrivacyConsent | null => consent.read();

export function savePrivacyConsent(version: string): void {
  const platform = isNativePlatform() ? 'native' : 'web';
  const written = consent.write({ version, acceptedAt: new Date().toISOString(), platform });
  if (!written) throw new Error('privacy_consent_storage_failed');
}

export const clearPrivacyConsent = (): void => {
  consent.remove();
};
