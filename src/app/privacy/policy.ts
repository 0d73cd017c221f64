import { type AppAgreement, fetchAppAgreements } from '@/services/account/agreements';

/** The policy that has to be accepted now. */
export async function loadPrivacyPolicy(): Promise<AppAgreement> {
  const agreements = await fetchAppAgreements();
  const policy = agreements.find(({ slug, is_active }) => slug === 'privacy' && is_active === true);
  if (!policy?.version?.trim() || !policy.content?.trim()) throw new Error('privacy_policy_unavailable');
  return policy;
}
