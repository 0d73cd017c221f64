/*
 * Turns the inbox's cards into a list of rows, adding more rows as the end of the list comes up.
 * The cards carry only their kind, id and time; titles, summaries and badges are worked out here
 * from the store on each render, so they follow loads and read marks. A direct card opens its
 * chat, while the other two set the screen to open through the inbox's actions.
 */
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { useGrowingList } from '@/lib/react/useGrowingList';
import { profileDisplayName } from '@/services/social/profileDisplay';
import type { Inbox } from './createInbox';
import { InboxRow, PersonLink } from './InboxRow';
import { contactLists, countUnread, type InboxCard, interactionUnread } from './inboxLists';
import { contactsState, interactionsState } from './inboxStore';
import { useChatOpener } from './useChatOpener';

/**
 * Hidden from screen readers, since the row's title already says what the sign stands for.
 */
const glyph = (sign: string, className = 'inbox-glyph') => (
  <span className={className} aria-hidden="true">
    {sign}
  </span>
);

const FIRST_CARDS = 16;

const CHEVRON = glyph('›', 'inbox-chevron');

interface InboxCardsProps {
  inbox: Inbox;
  cards: readonly InboxCard[];
  /** How many cards are needed at once, to return to an earlier position. */
  startIndex: number;
}

export function InboxCards({ inbox, cards, startIndex }: InboxCardsProps) {
  const { t } = useTranslation('my');
  const state = useStore(inbox.store);
  const { openChat } = useChatOpener();
  // The first batch reaches past the earlier position, so that it can be scrolled to at once: a
  // startIndex of 20 asks for 36 cards.
  const { shown, endRef } = useGrowingList(cards, { firstCount: startIndex + FIRST_CARDS });

  // Undefined once loaded, so that the callers' ?? goes on to the real summary instead of a
  // loading or failure text.
  const missingText = (load: ReturnType<typeof contactsState>) =>
    load === 'loaded'
      ? undefined
      : t(load === 'loading' ? 'player.loading' : 'load_failed', { ns: 'common' });

  function cardContent(card: InboxCard) {
    if (card.kind === 'direct') {
      const { thread } = card;
      return {
        lead: <PersonLink person={thread.other_user} size={40} />,
        title: profileDisplayName(thread.other_user),
        summary: thread.last_message_preview ?? t('message_direct_empty'),
        unreadCount: thread.unread_count,
        onOpen: () => openChat(thread.thread_id),
      };
    }
    if (card.kind === 'contacts') {
      const { mutual, following, followers } = contactLists(state);
      return {
        lead: glyph('♡'),
        title: t('message_contacts_title'),
        summary:
          missingText(contactsState(state)) ??
          t('message_contacts_summary', {
            mutualCount: mutual.length,
            followingCount: following.length,
            followersCount: followers.length,
          }),
        onOpen: () => inbox.openContacts('mutual'),
        children: CHEVRON,
      };
    }
    // What remains is the interaction card. With 3 unread messages and 2 new followers, its badge
    // shows 5 and its summary joins both parts; with neither, the joined text is empty and ||
    // moves on to the load state or the "none" text.
    const messages = interactionUnread(state);
    const followers = countUnread(state.followNotifications);
    const news = [
      messages > 0 && t('message_interaction_summary', { count: messages }),
      followers > 0 && t('message_new_followers', { count: followers }),
    ].filter(Boolean);
    return {
      lead: glyph('✦'),
      title: t('message_interaction_title'),
      summary: news.join(' · ') || (missingText(interactionsState(state)) ?? t('message_interaction_none')),
      unreadCount: messages + followers,
      onOpen: inbox.openInteractions,
      children: CHEVRON,
    };
  }

  // The failure replaces the list only if there is nothing to keep: chats from an earlier load
  // stay visible even when a later load fails. Contacts don't count here, as they load separately
  // and report failure in their own card.
  if (state.hasAllFailed && interactionsState(state) === 'failed' && state.directSummaries.length === 0) {
    return <LoadFailed text={t('messages_load_failed')} onRetry={inbox.loadInbox} />;
  }
  return (
    <>
      <ul className="inbox-list">
        {shown.map((card) => (
          <InboxRow key={card.id} id={card.id} time={card.time} {...cardContent(card)} />
        ))}
      </ul>
      {shown.length < cards.length && <div ref={endRef} />}
    </>
  );
}
