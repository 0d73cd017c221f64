import { type AppAgreement, fetchAppAgreements } from '@/services/account/agreements';

/**
 * The policy that currently has to be accepted; null when the service has none that can be shown. For `onSlow` see
 * `fetchAppAgreements`.
 */
export async function loadPrivacyPolicy(onSlow: (error: unknown) => void): Promise<AppAgreement | null> {
  const agreements = await fetchAppAgreements(onSlow);
  const policy = agreements.find(({ slug, is_active }) => slug === 'privacy' && is_active === true);
  return policy?.version?.trim() && policy.content?.trim() ? policy : null;
}
