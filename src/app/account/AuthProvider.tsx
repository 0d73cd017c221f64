import { type ReactNode, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { createAccount } from './account';
import { sendRecoveryOtp, signIn, signUp, verifyRecoveryOtp } from './credentials';

export function AuthProvider({ children }: { children: ReactNode }) {
  const [account] = useState(createAccount);
  const { user, profile, loading, authReady } = useSyncExternalStore(account.subscribe, account.state);
  useEffect(() => account.start(), [account]);

  const value = useMemo<AuthContextValue>(
    () => ({
      user,
      profile,
      loading,
      authReady,
      signIn,
      signUp,
      signOut: account.signOut,
      updateProfile: account.updateProfile,
      sendRecoveryOtp,
      verifyRecoveryOtp,
      updatePassword: account.updatePassword,
    }),
    [user, profile, loading, authReady, account],
  );
  return <AuthContext value={value}>{children}</AuthContext>;
}
