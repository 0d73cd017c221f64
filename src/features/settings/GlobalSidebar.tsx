import { useState } from 'react';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { LoginPasswordDialog } from './LoginPasswordDialog';
import { SidebarDrawer, type SidebarDrawerProps } from './sidebar/SidebarDrawer';
import type { SidebarNotice } from './sidebar/TimeZoneSection';

interface GlobalSidebarProps extends Omit<SidebarDrawerProps, 'onChangePassword' | 'onNotice'> {
  isOpen: boolean;
}

/**
 * The app's settings. Keep it mounted while closed, because the password dialog and notices
 * outlive the drawer.
 */
export function GlobalSidebar({ isOpen, ...drawer }: GlobalSidebarProps) {
  const [isChangingPassword, setChangingPassword] = useState(false);
  const [notice, setNotice] = useState<SidebarNotice | null>(null);

  function changePassword(): void {
    drawer.onClose();
    setChangingPassword(true);
  }

  return (
    <>
      {isOpen && <SidebarDrawer {...drawer} onChangePassword={changePassword} onNotice={setNotice} />}
      <LoginPasswordDialog
        mode="change"
        open={isChangingPassword}
        onClose={() => setChangingPassword(false)}
      />
      {notice && <NoticeDialog open {...notice} onClose={() => setNotice(null)} />}
    </>
  );
}
