/*
 * Draws the top of the user's own page: the theme and sidebar buttons, then the profile with its
 * counters, badges and a button to the archive. Works and stats come in as props, while the
 * profile is taken from the auth state. Clicks on the following and followers counters go back to
 * the parent, which opens the matching contacts; the sidebar and the editor are opened by state
 * kept here.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { SidebarTriggerButton } from '@/components/layout/AppHeader/AppHeader';
import { ThemeToggleButton } from '@/components/theme/ThemeToggleButton';
import { ProfileHero } from '@/features/profile/ProfileHero';
import { useProfileBadges } from '@/features/profile/useProfileBadges';
import { GlobalSidebar } from '@/features/settings/GlobalSidebar';
import type { PagedRows } from '@/lib/state/pagedRows';
import type { SocialStats } from '@/services/social/socialStats';
import { useAuth } from '@/state/auth';
import { ProfileEditor } from './editor/ProfileEditor';
import { formatStatCount } from './formatStatCount';
import type { ContactsView } from './inbox/inboxStore';

interface MyHeroProps {
  name: string;
  /**
   * Only the number of rows and the two paging flags are used, so the type of a row doesn't
   * matter.
   */
  works: PagedRows<unknown>;
  /** Undefined until they are known. */
  stats: SocialStats | undefined;
  onOpenContacts: (view: ContactsView) => void;
}

export function MyHero({ name, works, stats, onOpenContacts }: MyHeroProps) {
  const { t, i18n } = useTranslation('my');
  const navigate = useNavigate();
  const { profile } = useAuth();
  const badges = useProfileBadges(profile);
  const [isSidebarOpen, setSidebarOpen] = useState(false);
  // The editor is mounted only while this is true, so each opening starts a new instance.
  const [isEditing, setEditing] = useState(false);
  // An unknown count is shown as a dash, which keeps it apart from a real 0. A count of 1234
  // becomes 1.2K in English and stays 1234 in Chinese.
  const format = (count?: number) => (count === undefined ? '-' : formatStatCount(count, i18n.language));

  // The works counter counts the loaded rows, not a total from the server. With 20 rows read and
  // more to come it shows 20+, and the plus goes once the last page is in.
  return (
    <>
      <div className="my-top-actions">
        <ThemeToggleButton />
        <SidebarTriggerButton onClick={() => setSidebarOpen(true)} />
      </div>
      <ProfileHero
        profile={profile}
        name={name}
        counters={[
          {
            label: t('stat_works'),
            value: format(works.isRead ? works.rows.length : undefined) + (works.hasMore ? '+' : ''),
          },
          {
            label: t('stat_following'),
            value: format(stats?.following_count),
            onClick: () => onOpenContacts('following'),
          },
          {
            label: t('stat_followers'),
            value: format(stats?.followers_count),
            onClick: () => onOpenContacts('followers'),
          },
          { label: t('stat_likes_received'), value: format(stats?.likes_received) },
        ]}
        badges={badges}
        defaultBio={t('default_bio_text')}
        avatarLabel={t('edit_profile_title')}
        onAvatarClick={() => setEditing(true)}
        actions={
          <button
            type="button"
            className="button button--small my-vault"
            data-keep-clear
            onClick={() => navigate('/archive')}
          >
            {t('creative_vault')}
          </button>
        }
      />
      <GlobalSidebar isOpen={isSidebarOpen} onClose={() => setSidebarOpen(false)} />
      {isEditing && <ProfileEditor shownName={name} onClose={() => setEditing(false)} />}
    </>
  );
}
