import type { ReactNode } from 'react';
import { useAuth } from '@/state/auth';
import { GuardScreen } from './GuardScreen';

/**
 * Blocks the pages that need the account's stored profile until it has been read. Otherwise they would ask
 * for birth data that already exist, and overwrite them.
 */
export function RequireProfile({ children }: { children: ReactNode }) {
  const { user, profileStored, profileFailed, reloadProfile } = useAuth();
  if (!user || profileStored) return children;
  return <GuardScreen onRetry={profileFailed ? reloadProfile : undefined} />;
}
