import { useState } from 'react';
import { LoginPasswordDialog } from './LoginPasswordDialog';
import { SidebarDrawer, type SidebarDrawerProps } from './sidebar/SidebarDrawer';

interface GlobalSidebarProps extends Omit<SidebarDrawerProps, 'onChangePassword'> {
  isOpen: boolean;
}

/** The app's settings. Hosts leave it mounted, since the password dialog outlives the drawer. */
export function GlobalSidebar({ isOpen, ...drawer }: GlobalSidebarProps) {
  const [isChangingPassword, setChangingPassword] = useState(false);

  function changePassword(): void {
    drawer.onClose();
    setChangingPassword(true);
  }

  return (
    <>
      {isOpen && <SidebarDrawer {...drawer} onChangePassword={changePassword} />}
      <LoginPasswordDialog
        mode="change"
        open={isChangingPassword}
        onClose={() => setChangingPassword(false)}
      />
    </>
  );
}
