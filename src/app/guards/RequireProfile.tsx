import type { ReactNode } from 'react';
import { useAuth } from '@/state/auth';
import { GuardScreen } from './GuardScreen';

/**
 * Holds back the pages that build on the account's stored profile until it has been read. Without it they would
 * ask for birth data that exist, and write over them.
 */
export function RequireProfile({ children }: { children: ReactNode }) {
  const { user, profile, profileStored, reloadProfile } = useAuth();
  if (!user || profileStored) return children;
  return <GuardScreen onRetry={profile ? reloadProfile : undefined} />;
}
