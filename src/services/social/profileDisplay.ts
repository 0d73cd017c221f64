import { cutText } from '@/lib/cutText';
import { asRecord, asText } from '@/lib/values';
import { i18next } from '@/texts/setup';

const SHORT_ID_LENGTH = 8;

/**
 * Pass `user` only with the signed-in user's own profile: if that has no name, the e-mail address is shown.
 */
export function profileDisplayName(
  profile: { display_name?: string | null } | null | undefined,
  user?: { email?: string } | null,
): string {
  return profile?.display_name || user?.email?.split('@')[0] || i18next.t('tier.traveler', { ns: 'common' });
}

export const shortProfileId = (id: string | null | undefined): string =>
  id ? id.slice(0, SHORT_ID_LENGTH).toUpperCase() : '-'.repeat(SHORT_ID_LENGTH);

export const profileTitle = (profile: object | null | undefined): string => asText(asRecord(profile).title);

/** Shown instead of a missing image. */
export const firstCharacter = (name: string | null | undefined, fallback = '✦'): string =>
  cutText(name ?? '', 1) || fallback;
