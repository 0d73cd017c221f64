/*
 * Shows the user's contacts as three tabs: mutual, following and followers. The inbox store holds
 * the chosen view and the contacts; this screen derives the lists from it and sends changes back
 * through the inbox's methods. Each row leads to the person's page and carries one action that
 * depends on the relation. Long lists are rendered in growing portions, starting from the
 * remembered scroll position.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { useStore } from 'zustand';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { UserAvatar } from '@/components/media/UserAvatar/UserAvatar';
import { useScrollMemory } from '@/features/works/useScrollMemory';
import { userPath } from '@/features/works/workRoutes';
import { useGrowingList } from '@/lib/react/useGrowingList';
import type { SocialContact } from '@/services/social/contacts';
import { profileDisplayName } from '@/services/social/profileDisplay';
import type { Inbox } from './createInbox';
import { formatInboxTime } from './formatInboxTime';
import { InboxRow } from './InboxRow';
import { EmptyList, InboxScreen } from './InboxScreen';
import { contactLists, countUnread, followOf } from './inboxLists';
import { contactsState } from './inboxStore';
import { useChatOpener } from './useChatOpener';

/**
 * Added to the remembered start index: returning to index 40 renders 56 rows at once, so the old
 * position exists before the user scrolls.
 */
const FIRST_ROWS = 16;

const EMPTY_TEXTS = {
  mutual: 'message_friends_none',
  following: 'message_following_none',
  followers: 'message_followers_none',
} as const;

/**
 * Locks itself while the request runs. Failures are handled here, so the callback must reject for
 * the user to hear of them.
 */
function FollowBackButton({ onFollow }: { onFollow: () => Promise<void> }) {
  const { t } = useTranslation('my');
  const [isPending, setPending] = useState(false);

  async function follow(): Promise<void> {
    setPending(true);
    try {
      await onFollow();
    } catch (error) {
      console.error('Failed to follow back:', error);
      window.alert(t('action_failed'));
    }
    // Runs after success and failure alike, because the catch doesn't throw again. After an error
    // the button can be pressed once more.
    setPending(false);
  }

  return (
    <button
      type="button"
      className="button button--small button--primary"
      disabled={isPending}
      onClick={follow}
    >
      {isPending ? '…' : t('follow_back_button')}
    </button>
  );
}

export function ContactsScreen({ inbox, onFollowed }: { inbox: Inbox; onFollowed: () => void }) {
  const { t } = useTranslation('my');
  const navigate = useNavigate();
  const state = useStore(inbox.store);
  const { startDirectChat, pendingPersonId } = useChatOpener();
  const view = state.contactsView;
  const showsFollowers = view === 'followers';
  const contacts = contactLists(state)[view];
  // The view is part of the key, so each of the three tabs remembers its own position.
  const scroll = useScrollMemory(`${view}:${useLocation().key}`, contacts);
  const { shown, endRef } = useGrowingList(contacts, { firstCount: scroll.startIndex + FIRST_ROWS });
  const followUnread = countUnread(state.followNotifications);

  function summary(contact: SocialContact): string {
    // An empty preview text falls back to the label too, not only a missing one.
    if (!showsFollowers)
      return contact.preview_text || t(contact.is_mutual ? 'friend_mutual' : 'message_following_label');
    // The time of the follow comes from its notification, not from the contact. A follower without
    // one gets the plain label.
    const follow = followOf(state, contact);
    return follow
      ? t('message_followed_you_at', { time: formatInboxTime(follow.created_at, t) })
      : t('message_follower_label');
  }

  function action({ id, is_mutual }: SocialContact) {
    // Checked first, so a follower whom the user follows already gets the chat button instead of
    // an offer to follow back.
    if (is_mutual) {
      // Compares ids, so only the button of the person whose chat is being opened is locked.
      const isPending = pendingPersonId === id;
      return (
        <button
          type="button"
          className="button button--small"
          disabled={isPending}
          onClick={() => startDirectChat(id)}
        >
          {isPending ? '…' : t('say_hi_button')}
        </button>
      );
    }
    // The callback runs only after the follow has succeeded. A rejection skips it and reaches the
    // button's own catch, so the following counter isn't raised for a failed follow.
    if (showsFollowers) return <FollowBackButton onFollow={() => inbox.followBack(id).then(onFollowed)} />;
    return <span className="inbox-following-tag">{t('message_following_label')}</span>;
  }

  const tabs = (
    <UnderlineTabs
      label={t('message_contacts_title')}
      tabs={[
        { id: 'mutual', label: t('message_mutual_friends_tab') },
        { id: 'following', label: t('message_following_tab') },
        {
          id: 'followers',
          label: t('message_followers_tab'),
          badge: followUnread,
          badgeLabel: t('message_follow_unread', { count: followUnread }),
        },
      ]}
      active={view}
      onSelect={inbox.openContacts}
    />
  );

  // A failed read of the follows is reported only among the followers, whose rows take their times
  // and unread marks from them. A row counts at most 1 unread. The end marker is rendered only
  // while some contacts are not shown yet.
  return (
    <InboxScreen
      label={t('message_contacts_title')}
      header={tabs}
      hasReadFailed={showsFollowers && state.hasFollowReadFailed}
      view={view}
      scroll={scroll}
      onClose={inbox.closeScreen}
    >
      {contacts.length === 0 && (
        <EmptyList
          state={contactsState(state)}
          glyph="♡"
          text={t(EMPTY_TEXTS[view])}
          onRetry={inbox.loadInbox}
        />
      )}
      <ul className="inbox-list">
        {shown.map((contact) => (
          <InboxRow
            key={contact.id}
            id={contact.id}
            lead={<UserAvatar avatarUrl={contact.avatar_url} displayName={contact.display_name} size={44} />}
            title={
              <>
                {profileDisplayName(contact)}
                {contact.is_mutual && <span className="inbox-mutual-dot" title={t('friend_mutual')} />}
              </>
            }
            summary={summary(contact)}
            unreadCount={showsFollowers && followOf(state, contact)?.isUnread ? 1 : 0}
            onOpen={() => navigate(userPath(contact.id))}
          >
            {action(contact)}
          </InboxRow>
        ))}
      </ul>
      {shown.length < contacts.length && <div ref={endRef} />}
    </InboxScreen>
  );
}
