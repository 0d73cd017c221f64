import type { ReactNode } from 'react';
import { useAuth } from '@/state/auth';
import { LoadingScreen } from '../shell/LoadingScreen';
import { awaitsNewPassword } from '../signIn/pendingRecovery';
import { SignInRedirect } from './SignInRedirect';

/** Lets only signed-in users through, and those that a mailed code has signed in only with a new password. */
export function RequireAuth({ children }: { children: ReactNode }) {
  const { user, loading, authReady } = useAuth();
  if (loading || !authReady) return <LoadingScreen />;
  return user && !awaitsNewPassword() ? children : <SignInRedirect />;
}
