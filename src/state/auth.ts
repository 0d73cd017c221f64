import { createContext, useContext } from 'react';
import type { JsonRecord } from '@/lib/values';
import type { Session, User } from '@/platform/backendClient';
import type { RestFilters } from '@/services/api/backendRest';

export type AuthUser = User;

/**
 * The account's own row of `user_profiles`. Only the columns that the account code itself uses are typed
 * here; birth data, test results and the rest are for the pages that need them.
 */
export interface AccountProfile extends JsonRecord {
  id: string;
  auth_id: string;
  display_name: string;
  avatar_url: string | null;
  phone_number?: string | null;
  region_code?: string | null;
  preferred_language?: string | null;
}

export const hasBirthDate = (profile: AccountProfile | null): boolean =>
  Boolean(profile?.birth_year && profile.birth_month && profile.birth_day);

export interface SignUpResult {
  user: AuthUser | null;
  /** Null until the e-mail address has been confirmed by its code. */
  session: Session | null;
}

export interface AuthContextValue {
  user: AuthUser | null;
  /** Null until the first read. If that fails, a stand-in made from the sign-in: see `profileStored`. */
  profile: AccountProfile | null;
  /** True when `profile` is the account's stored row. Only then is a missing field really empty. */
  profileStored: boolean;
  /** True after the stored row couldn't be read, until it is or another read takes long. */
  profileFailed: boolean;
  /** True until it is known whether somebody is signed in, and while another account is being loaded. */
  loading: boolean;
  /** True once it is known whether somebody is signed in, at the latest 5 s after the start. */
  authReady: boolean;
  signIn: (identifier: string, password: string) => Promise<void>;
  signUp: (email: string, password: string, displayName?: string) => Promise<SignUpResult>;
  signOut: () => Promise<void>;
  /** Reads the stored row again and returns the profile; never rejects. `afresh` doesn't join a running read. */
  reloadProfile: (options?: { afresh?: boolean }) => Promise<AccountProfile | null>;
  /** With a `condition` that the stored row no longer meets, it throws a `ProfileChangedError`. */
  updateProfile: (patch: JsonRecord, condition?: RestFilters) => Promise<void>;
  sendRecoveryOtp: (email: string) => Promise<void>;
  verifyRecoveryOtp: (email: string, code: string) => Promise<void>;
  updatePassword: (password: string) => Promise<void>;
}

export class ProfileChangedError extends Error {}

const nothing = async (): Promise<void> => {};

export const AuthContext = createContext<AuthContextValue>({
  user: null,
  profile: null,
  profileStored: false,
  profileFailed: false,
  loading: true,
  authReady: false,
  signIn: nothing,
  signUp: async () => ({ session: null, user: null }),
  signOut: nothing,
  reloadProfile: async () => null,
  updateProfile: nothing,
  sendRecoveryOtp: nothing,
  verifyRecoveryOtp: nothing,
  updatePassword: nothing,
});

export const useAuth = (): AuthContextValue => useContext(AuthContext);
