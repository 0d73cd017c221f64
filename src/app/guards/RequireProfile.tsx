import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { useAuth } from '@/state/auth';
import { GuardScreen } from './GuardScreen';

/**
 * Blocks the pages that need the account's stored profile until it has been read. Otherwise they would ask
 * for birth data that already exist, and overwrite them.
 */
export function RequireProfile({ children }: { children: ReactNode }) {
  const { t } = useTranslation('common');
  const { user, profileStored, profileFailed, reloadProfile } = useAuth();
  if (!user || profileStored) return children;
  return <GuardScreen text={t('layout.loading')} onRetry={profileFailed ? reloadProfile : undefined} />;
}
