/*
 * Ties one profile's inbox store to the services that fill and change it. Loading asks five
 * sources at once and writes each result as it becomes usable, so a slow or failed source doesn't
 * hold back the rest. Opening a screen sets it in the store first and then marks its content as
 * read. Views subscribe to the store and call the returned actions, which close over the same
 * store and profile.
 */
import { latestOnly } from '@/lib/async/latestOnly';
import { fetchFollowerNotifications, fetchInteractionMessages } from '@/services/inbox/notifications';
import { promoteDirectChat, syncPromotedDirectChats } from '@/services/inbox/promotedChats';
import { fetchContacts, followSentence } from '@/services/social/contacts';
import { fetchDirectMessageSummaries } from '@/services/social/directMessageSummaries';
import { followUser } from '@/services/social/follows';
import { countUnread, interactionUnread, sumUnreadMessages } from './inboxLists';
import { type ContactsView, createInboxStore } from './inboxStore';
import { markFollowersRead, markInteractionsRead } from './readMarkers';

export type Inbox = ReturnType<typeof createInbox>;

/** Resolves to null if a source fails; its list then stays as it was. */
const orNull = <Value>(source: string, request: Promise<Value>): Promise<Value | null> =>
  request.catch((error) => {
    // The failure is logged and turned into null, so callers can await several sources without one
    // rejection ending the others. An empty list remains distinct from a failure.
    console.error(`[My] Failed to load ${source}:`, error);
    return null;
  });

/** The state and the actions of one profile's inbox. */
export function createInbox(profileId: string) {
  const store = createInboxStore(profileId);
  const loads = latestOnly();

  async function loadInbox(): Promise<void> {
    // Checked after each wait, so that a slower, outdated load can't overwrite what a newer one
    // has stored.
    const isCurrent = loads.begin();

    // Not awaited: the contacts fill in on their own, and loadInbox may resolve before they
    // arrive. On failure only the load state changes.
    void orNull('contact list', fetchContacts(profileId)).then(
      (contacts) =>
        isCurrent() &&
        store.setState({ ...(contacts && { contacts }), contactsLoad: contacts ? 'loaded' : 'failed' }),
    );
    void orNull('promoted direct chats', syncPromotedDirectChats(profileId)).then(
      (promotedIds) => promotedIds && isCurrent() && store.setState({ promotedIds }),
    );
    // The slowest source: started first, awaited last.
    const interactionsLoad = orNull('profile interactions', fetchInteractionMessages(profileId));
    // These two are stored as soon as both have settled, so chats and followers can appear before
    // the interactions do.
    const [follows, summaries] = await Promise.all([
      orNull('follow notifications', fetchFollowerNotifications(profileId)),
      orNull('direct message summaries', fetchDirectMessageSummaries(profileId)),
    ]);
    if (!isCurrent()) return;
    if (follows) store.setState({ followNotifications: follows.items });
    if (summaries) store.setState({ directSummaries: summaries });
    // Only sources that answered are included; the others keep their counts. If follows report 4
    // and the summaries failed, follow becomes 4 and direct stays as it was.
    store.setUnreadCategories({
      ...(follows && { follow: follows.unreadCount }),
      ...(summaries && { direct: sumUnreadMessages(summaries) }),
    });

    const interactions = await interactionsLoad;
    if (!isCurrent()) return;
    if (interactions) {
      store.setState({ interactions: interactions.items });
      store.setUnreadCategories({ interaction: interactions.unreadCount });
    }
    // The interactions screen mixes notifications with strangers' chats, so it counts as loaded
    // only if both sources succeeded. Otherwise an empty feed could pass for a truly empty one.
    store.setState({
      interactionsLoad: interactions && summaries ? 'loaded' : 'failed',
      hasAllFailed: !interactions && !summaries && !follows,
    });
  }

  // The screen is set before the marking is awaited, so it opens without delay. Only the followers
  // view has notifications to mark.
  async function openContacts(view: ContactsView): Promise<void> {
    store.setState({ screen: 'contacts', contactsView: view });
    if (view === 'followers') await markFollowersRead(store);
  }

  /** The interaction card also counts new followers, and leads to them when nothing else is new. */
  async function openInteractions(): Promise<void> {
    // Judged by the state before anything is marked: with no unread messages and 2 new followers,
    // the card opens the followers instead.
    const state = store.getState();
    if (interactionUnread(state) === 0 && countUnread(state.followNotifications) > 0)
      return openContacts('followers');
    store.setState({ screen: 'interactions' });
    // The reload waits until the marking has settled, so it doesn't fetch the messages while they
    // are still being marked. Failed marks don't stop it, since markInteractionsRead handles them
    // itself.
    await markInteractionsRead(store);
    await loadInbox();
  }

  /** Gives a stranger's chat its own card. Returns false if that couldn't be stored. */
  async function promoteChat(partnerId: string): Promise<boolean> {
    try {
      await promoteDirectChat(profileId, partnerId);
      // Runs only after the service has accepted the promotion. The set is copied, so earlier
      // state objects keep theirs unchanged.
      store.setState(({ promotedIds }) => ({ promotedIds: new Set(promotedIds).add(partnerId) }));
      return true;
    } catch (error) {
      console.error('[My] Failed to promote direct chat:', error);
      store.setState({ hasInteractionReadFailed: true });
      return false;
    }
  }

  async function followBack(followerId: string): Promise<void> {
    // If this fails, the error goes to the caller and the contacts stay unchanged.
    await followUser(followerId);
    // Updates the contact in place of a reload, so it joins the mutual and following lists at
    // once. Its preview is rewritten only if it was the follow status; other preview text is kept.
    store.setState(({ contacts }) => ({
      contacts: contacts.map((contact) =>
        contact.id === followerId
          ? {
              ...contact,
              is_mutual: true,
              i_follow: true,
              can_continue_chat: true,
              preview_text:
                contact.preview_source === 'status' ? followSentence(true, true) : contact.preview_text,
            }
          : contact,
      ),
    }));
  }

  const closeScreen = () => store.setState({ screen: null });

  /** Whoever returns finds the contacts still open. Interactions are read by then, and continued chats have cards. */
  function leave(): void {
    loads.end();
    if (store.getState().screen === 'interactions') closeScreen();
  }

  return {
    store,
    loadInbox,
    leave,
    openContacts,
    openInteractions,
    closeScreen,
    promoteChat,
    followBack,
  };
}
