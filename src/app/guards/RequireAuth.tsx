import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { useAuth } from '@/state/auth';
import { LoadingScreen } from '../shell/LoadingScreen';

/** Lets only signed-in users through. */
export function RequireAuth({ children }: { children: ReactNode }) {
  const { user, loading, authReady } = useAuth();
  if (loading || !authReady) return <LoadingScreen />;
  return user ? children : <Navigate to="/auth" replace />;
}
