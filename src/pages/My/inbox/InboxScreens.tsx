/*
 * Shows the screen named in the inbox's store, or nothing while it is null.
 */
import { useStore } from 'zustand';
import type { ProfileWork } from '@/services/works/profileWorks';
import { ContactsScreen } from './ContactsScreen';
import type { Inbox } from './createInbox';
import { InteractionsScreen } from './InteractionsScreen';

interface InboxScreensProps {
  inbox: Inbox;
  onOpenWork: (work: ProfileWork) => void;
  onFollowed: () => void;
}

export function InboxScreens({ inbox, onOpenWork, onFollowed }: InboxScreensProps) {
  // Selects just this field, so that changes to the lists don't render this component again; the
  // open screen subscribes for itself.
  const screen = useStore(inbox.store, (state) => state.screen);
  if (screen === 'contacts') return <ContactsScreen inbox={inbox} onFollowed={onFollowed} />;
  return screen === 'interactions' && <InteractionsScreen inbox={inbox} onOpenWork={onOpenWork} />;
}
