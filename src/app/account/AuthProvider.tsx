import { type ReactNode, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { onWake, PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { usePoller } from '@/lib/react/usePoller';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { createAccount } from './account';
import { sendRecoveryOtp, signIn, signUp, verifyRecoveryOtp } from './credentials';

const PROFILE_RETRY_MS = 15_000;

export function AuthProvider({ children }: { children: ReactNode }) {
  const [account] = useState(createAccount);
  const state = useSyncExternalStore(account.subscribe, account.state);
  const { user, profile, profileStored, profileFailed, loading, authReady } = state;
  useEffect(() => account.start(), [account]);
  // Pages with `needsProfile` wait for the stored profile, so it is read again until that succeeds.
  usePoller(profile && !profileStored && profile.auth_id, () => account.reloadProfile(), {
    intervalMs: PROFILE_RETRY_MS,
    visibleOnly: true,
    wakeOn: ['online', 'visible'],
  });
  // Another device may have changed it since. The read also renews an expired token, which the backend client doesn't
  // try within a minute of a failure.
  useEffect(() => {
    if (profileStored) return onWake([...PAGE_RETURN, 'online'], () => void account.reloadProfile());
  }, [profileStored, account]);

  const value = useMemo<AuthContextValue>(
    () => ({
      user,
      profile,
      profileStored,
      profileFailed,
      loading,
      authReady,
      signIn,
      signUp,
      signOut: account.signOut,
      reloadProfile: account.reloadProfile,
      updateProfile: account.updateProfile,
      sendRecoveryOtp,
      verifyRecoveryOtp,
      updatePassword: account.updatePassword,
    }),
    [user, profile, profileStored, profileFailed, loading, authReady, account],
  );
  return <AuthContext value={value}>{children}</AuthContext>;
}
