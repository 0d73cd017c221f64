import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { Dialog } from '@/components/overlays/Dialog';
import { succeeds } from '@/lib/async/succeeds';
import { getAuthUid } from '@/platform/storedSession';
import { purgeLocalAccountData } from '@/services/account/accountPurge';
import { useAuth } from '@/state/auth';
import { AccountDeletionDialog } from '../AccountDeletionDialog';
import { InvitationDialog } from '../InvitationDialog';
import type { AboutKind } from '../model/aboutKinds';
import { AboutSection } from './AboutSection';
import { AccountSection } from './AccountSection';
import { LanguageItem } from './LanguageItem';
import { SidebarItem } from './rows';
import { SidebarIcon } from './SidebarIcon';
import { type SidebarNotice, TimeZoneSection } from './TimeZoneSection';
import './SidebarDrawer.css';

export interface SidebarDrawerProps {
  onClose: () => void;
  onChangePassword: () => void;
  onNotice: (notice: SidebarNotice) => void;
  /** For pages with their own about sheet. By default, the entries open the one of the discover page. */
  onAbout?: (kind: AboutKind) => void;
  showInvitation?: boolean;
}

export function SidebarDrawer({
  onClose,
  onChangePassword,
  onNotice,
  onAbout,
  showInvitation = false,
}: SidebarDrawerProps) {
  const { t } = useTranslation('common');
  const navigate = useNavigate();
  const { user, profile, signOut } = useAuth();
  const [dialog, setDialog] = useState<'invitation' | 'deletion' | null>(null);
  const closeDialog = () => setDialog(null);

  function showAboutOnDiscover(kind: AboutKind): void {
    onClose();
    navigate(`/discover-v2?about=${kind}`);
  }

  async function leave(): Promise<void> {
    try {
      await signOut();
      onClose();
      navigate('/splash', { replace: true });
    } catch (error) {
      console.error('退出登录失败:', error);
      onNotice({ title: t('sidebar.logout_fail_title'), message: t('sidebar.logout_fail_msg') });
    }
  }

  /**
   * The account is deleted, so a failure here must not stop the restart. The next start finishes an
   * interrupted purge.
   */
  async function restartAfterDeletion(): Promise<void> {
    const purge = () => succeeds(purgeLocalAccountData(user?.id, profile?.id));
    closeDialog();
    await purge();
    // Other calls may have shown earlier that the account is gone, and somebody else may have signed in since.
    if (getAuthUid()) return;
    await succeeds(signOut());
    // Purged again, because the sign-out opens the caches again, and pages may have saved
    // data as they closed.
    await purge();
    onClose();
    window.location.replace('/splash');
  }

  return (
    <>
      <Dialog
        title={t('sidebar.title')}
        closeIcon="✕"
        onClose={onClose}
        classNames={{ overlay: 'sidebar-overlay', panel: 'sidebar-drawer' }}
      >
        <div className="sidebar-groups">
          <LanguageItem />
          {showInvitation && (
            <SidebarItem
              icon="ticket"
              label={t('sidebar.invitation_code')}
              onClick={() => setDialog('invitation')}
            >
              <SidebarIcon name="chevron" />
            </SidebarItem>
          )}
          <AccountSection onChangePassword={onChangePassword} onDeleteAccount={() => setDialog('deletion')} />
          <TimeZoneSection onNotice={onNotice} />
          <AboutSection onAbout={onAbout ?? showAboutOnDiscover} />
          <SidebarItem icon="exit" label={t('sidebar.logout')} isDanger onClick={leave} />
        </div>
      </Dialog>
      <InvitationDialog open={dialog === 'invitation'} onClose={closeDialog} />
      <AccountDeletionDialog
        open={dialog === 'deletion'}
        onClose={closeDialog}
        onDeleted={restartAfterDeletion}
      />
    </>
  );
}
