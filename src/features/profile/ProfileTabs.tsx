import type { ComponentProps, ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import './ProfileTabs.css';

type ProfileTabsProps<Id extends string> = ComponentProps<typeof UnderlineTabs<Id>> & {
  loading?: boolean;
  children: ReactNode;
};

export function ProfileTabs<Id extends string>({ loading, children, ...tabs }: ProfileTabsProps<Id>) {
  const { t } = useTranslation('common');
  return (
    <section className="profile-tabs">
      <UnderlineTabs {...tabs} />
      <div className="profile-tabs-panel" role="tabpanel">
        {loading ? <BouncingDots label={t('player.loading')} /> : children}
      </div>
    </section>
  );
}
