import { asRecord } from '@/lib/values';
import type { User } from '@/platform/backendClient';

export function isPhoneUser(user: User): boolean {
  const metadata = asRecord(user.user_metadata);
  return metadata.phone_login === true || Boolean(metadata.phone_number) || Boolean(user.phone);
}

/** Accounts that were created with only a phone number have no password at first. */
export const needsLoginPassword = (user: User | null): boolean =>
  user !== null && isPhoneUser(user) && asRecord(user.user_metadata).login_password_set !== true;
