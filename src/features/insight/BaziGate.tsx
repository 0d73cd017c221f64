import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { useAuth } from '@/state/auth';
import { ProfileGate } from './ProfileGate/ProfileGate';

/** Asks users without a chart for their birth data first. */
export function BaziGate({ children }: { children: ReactNode }) {
  const { t } = useTranslation('bazi');
  const { profile } = useAuth();
  return (
    <ProfileGate
      detour={profile?.bazi_data ? undefined : '/profile?from=edit'}
      loadingText={t('loading_archive')}
      redirectingText={t('redirecting')}
    >
      {children}
    </ProfileGate>
  );
}
