/*
 * Puts a row of tabs above one panel, which shows either a loading sign, a retry control or the
 * content.
 */
import type { ComponentProps, ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import './ProfileTabs.css';

type ProfileTabsProps<Id extends string> = ComponentProps<typeof UnderlineTabs<Id>> & {
  /**
   * Takes precedence over `onRetry` and the children. The children are unmounted while it is set,
   * so they lose their local state.
   */
  loading?: boolean;
  /** Given when the panel's content couldn't be loaded and there is no earlier content. */
  onRetry?: () => unknown;
  children: ReactNode;
};

/**
 * The tab's id type is inferred from the properties, so callers keep their own union of ids
 * instead of plain strings.
 */
export function ProfileTabs<Id extends string>({
  loading,
  onRetry,
  children,
  ...tabs
}: ProfileTabsProps<Id>) {
  const { t } = useTranslation('common');
  return (
    <section className="profile-tabs">
      <UnderlineTabs {...tabs} />
      <div className="profile-tabs-panel" role="tabpanel">
        {loading && <BouncingDots label={t('player.loading')} />}
        {!loading && (onRetry ? <LoadFailed onRetry={onRetry} /> : children)}
      </div>
    </section>
  );
}
