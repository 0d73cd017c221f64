import type { ReactNode } from 'react';
import { useAuth } from '@/state/auth';
import { LoadingScreen } from '../shell/LoadingScreen';
import { SignInRedirect } from './SignInRedirect';

/** Lets only signed-in users through. */
export function RequireAuth({ children }: { children: ReactNode }) {
  const { user, loading, authReady } = useAuth();
  if (loading || !authReady) return <LoadingScreen />;
  return user ? children : <SignInRedirect />;
}
