import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import type { JsonRecord } from '@/lib/values';
import type { AccountProfile, AuthUser } from '@/state/auth';

export interface AccountState {
  user: AuthUser | null;
  profile: AccountProfile | null;
  /** True when the profile is the account's stored row, false for a stand-in made from the sign-in. */
  profileStored: boolean;
  /** True after a failed read of the row, until it is read or another read takes long. */
  profileFailed: boolean;
  loading: boolean;
  authReady: boolean;
}

export type AccountEvent =
  | { type: 'signedIn'; user: AuthUser }
  | { type: 'userChanged'; user: AuthUser }
  | { type: 'profileLoaded'; profile: AccountProfile }
  /** The account's row couldn't be read yet; the profile is a stand-in made from the sign-in. */
  | { type: 'profileMissed'; profile: AccountProfile; hasFailed: boolean }
  | { type: 'profileSaved'; authUid: string; fields: JsonRecord }
  /** It is now known whether somebody is signed in. */
  | { type: 'settled' }
  /** An event was handled without any change. */
  | { type: 'handled' }
  /** The backend says that nobody is signed in. */
  | { type: 'noSignIn' }
  /** The user has signed out. */
  | { type: 'signedOut' };

export const startOfAccount: AccountState = {
  user: null,
  profile: null,
  profileStored: false,
  profileFailed: false,
  loading: true,
  authReady: false,
};

const nobody = { user: null, profile: null, profileStored: false, profileFailed: false };

export function accountReducer(state: AccountState, event: AccountEvent): AccountState {
  switch (event.type) {
    case 'signedIn':
      // While the new user's profile loads, the former user's must not be shown with it.
      return state.user?.id === event.user.id
        ? { ...state, user: event.user }
        : { ...state, ...nobody, user: event.user };
    case 'userChanged':
      return state.user?.id === event.user.id ? { ...state, user: event.user } : state;
    case 'profileLoaded':
      if (state.user?.id !== event.profile.auth_id) return state;
      // An unchanged profile stays the same object, so that nothing that depends on it starts again.
      return {
        ...state,
        profile: reuseUnchanged(state.profile, event.profile),
        profileStored: true,
        profileFailed: false,
      };
    case 'profileMissed':
      // A profile that was read before is still valid, and an earlier stand-in has what was saved since.
      if (state.user?.id !== event.profile.auth_id || state.profileStored) return state;
      return {
        ...state,
        profile: state.profile ?? event.profile,
        profileFailed: event.hasFailed,
      };
    case 'profileSaved':
      if (state.profile?.auth_id !== event.authUid) return state;
      return { ...state, profile: { ...state.profile, ...event.fields } };
    case 'settled':
      return { ...state, loading: false, authReady: true };
    case 'handled':
      return { ...state, loading: false };
    case 'noSignIn':
      return { ...state, ...nobody, loading: false, authReady: true };
    case 'signedOut':
      return { ...state, ...nobody };
  }
}
