import { cutText } from '@/lib/cutText';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText, isRecord, type JsonRecord, trimmedText } from '@/lib/values';
import { isPhoneUser } from '@/services/account/loginPassword';
import type { AccountProfile, AuthUser } from '@/state/auth';

const NAMELESS = '灵魂旅人';
/** The table refuses longer names, and that must not prevent the profile from being created. */
const MAX_NAME_LETTERS = 100;

/** Used while the account's row can't be read, so that pages always have a name to show. */
export function fallbackProfileFromUser(user: AuthUser): AccountProfile {
  const metadata = asRecord(user.user_metadata);
  return {
    id: user.id,
    auth_id: user.id,
    display_name: trimmedText(metadata.display_name) ?? trimmedText(user.email?.split('@')[0]) ?? NAMELESS,
    avatar_url: null,
    phone_number: trimmedText(user.phone) ?? trimmedText(metadata.phone_number),
  };
}

/** What identifies the account in its other records, kept for starts at which the row can't be read. */
export const knownProfile = userRecord<Pick<AccountProfile, 'id' | 'region_code'>>({
  key: (authUid) => `vesaro_known_profile_${authUid}`,
  parse: (json) => {
    const { id, region_code } = asRecord(json);
    return asText(id) ? { id: asText(id), region_code: trimmedText(region_code) } : null;
  },
});

export const profileFromRow = (user: AuthUser, row: JsonRecord): AccountProfile => ({
  ...fallbackProfileFromUser(user),
  ...row,
});

export function profileCreationRow(user: AuthUser, regionCode: string | null): JsonRecord {
  const { auth_id, display_name, avatar_url } = fallbackProfileFromUser(user);
  return {
    auth_id,
    display_name: cutText(display_name, MAX_NAME_LETTERS),
    avatar_url,
    ...(regionCode ? { region_code: regionCode } : {}),
  };
}

export function passwordSetMetadata(user: AuthUser | null, now = new Date()): JsonRecord {
  return {
    ...(isRecord(user?.user_metadata) ? user.user_metadata : {}),
    login_password_set: true,
    login_password_required: false,
    login_password_set_at: now.toISOString(),
    ...(user && isPhoneUser(user) ? { phone_password_policy: 'user_set_v1' } : {}),
  };
}
