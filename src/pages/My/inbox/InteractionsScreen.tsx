/*
 * Shows strangers' chats and notifications about works in one feed, newest first. The feed is
 * derived from the store on each render, so marking, loading or promoting changes the rows without
 * further steps here. A chat is continued by promoting it first, which moves it from this feed to
 * a card of its own. Notifications lead to the work or path they concern, and may offer a chat
 * with the person behind them.
 */
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useStore } from 'zustand';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { UserAvatar } from '@/components/media/UserAvatar/UserAvatar';
import { useGrowingList } from '@/lib/react/useGrowingList';
import { asRecord, asText } from '@/lib/values';
import { resolveImageUrl } from '@/services/api/storageUrls';
import type { DirectMessageSummary } from '@/services/social/directMessageSummaries';
import { profileDisplayName } from '@/services/social/profileDisplay';
import type { ProfileWork } from '@/services/works/profileWorks';
import type { InteractionNotification } from '@/services/works/workInteractions';
import type { Inbox } from './createInbox';
import { InboxRow, PersonLink, UnreadBadge } from './InboxRow';
import { EmptyList, InboxScreen } from './InboxScreen';
import { interactionFeed, interactionUnread } from './inboxLists';
import { interactionsState } from './inboxStore';
import { useChatOpener } from './useChatOpener';

const AVATAR_SIZE_PX = 42;

/**
 * Picks the translation keys for title and summary. The const assertions keep them as literal
 * types, so that the translation function can check them.
 */
function textKeysOf({ kind, targetType }: InteractionNotification) {
  if (kind === 'work_like') return ['message_work_like_title', 'message_work_interaction_summary'] as const;
  if (kind === 'work_collect') {
    // Matches by prefix, so longer types that begin with "playlist" get the same title; other
    // targets get the generic one.
    const title = targetType.startsWith('playlist')
      ? 'message_work_collect_title'
      : 'message_work_collect_generic_title';
    return [title, 'message_work_interaction_summary'] as const;
  }
  // Stands for comments, and also for any kind not handled above.
  return ['message_work_comment_title', 'message_work_comment_summary'] as const;
}

function SendButton({ label, onClick }: { label: string; onClick: () => void }) {
  return (
    <button type="button" className="inbox-send" aria-label={label} title={label} onClick={onClick}>
      ➤
    </button>
  );
}

/**
 * The row has no onOpen: its text is not clickable, and the chat is continued only through the
 * send button, since that also promotes it.
 */
function StrangerChat({ thread, onContinue }: { thread: DirectMessageSummary; onContinue: () => void }) {
  const { t } = useTranslation('my');
  return (
    <InboxRow
      lead={<PersonLink person={thread.other_user} size={AVATAR_SIZE_PX} />}
      title={profileDisplayName(thread.other_user)}
      summary={thread.last_message_preview ?? t('message_direct_empty')}
      unreadCount={thread.unread_count}
      time={thread.last_message_at}
    >
      <SendButton label={t('continue_chat_button')} onClick={onContinue} />
    </InboxRow>
  );
}

interface WorkMessageProps {
  message: InteractionNotification;
  onOpenWork: (work: ProfileWork) => void;
  onStartChat: (personId: string) => void;
}

function WorkMessage({ message, onOpenWork, onStartChat }: WorkMessageProps) {
  const { t } = useTranslation('my');
  const navigate = useNavigate();
  const { targetWork, actionPath, targetTitle: work } = message;
  // The actor is read field by field through converters rather than by a fixed type, so a missing
  // name can fall back to the "someone" text.
  const actor = asRecord(message.actor);
  // Without an id there is nobody to write to, and the send button is left out.
  const actorId = asText(actor.id);
  const name = asText(actor.display_name) || t('message_someone');
  const [titleKey, summaryKey] = textKeysOf(message);

  // A work that came with the notification takes precedence over the path; with neither, nothing
  // happens.
  function open(): void {
    if (targetWork) onOpenWork(targetWork as unknown as ProfileWork);
    else if (actionPath) navigate(actionPath);
  }

  // A notification counts as a single unread item, so the badge is 1 or absent. The handler is
  // passed only if there is something to open, as its presence turns the row's text into a button.
  return (
    <InboxRow
      lead={<UserAvatar avatarUrl={asText(actor.avatar_url)} displayName={name} size={AVATAR_SIZE_PX} />}
      title={t(titleKey, { name })}
      summary={t(summaryKey, { work })}
      body={message.body}
      unreadCount={message.isUnread ? 1 : 0}
      time={message.createdAt}
      onOpen={targetWork || actionPath ? open : undefined}
    >
      {actorId && <SendButton label={t('message_send_private')} onClick={() => onStartChat(actorId)} />}
      {message.targetThumbnail && (
        <button
          type="button"
          className="inbox-thumbnail"
          aria-label={t('message_open_work', { work })}
          onClick={open}
        >
          <CachedImage
            cacheKey={`profile-message:${message.targetId}:thumbnail`}
            cacheMode="local-first"
            src={resolveImageUrl(message.targetThumbnail)}
          />
        </button>
      )}
    </InboxRow>
  );
}

export function InteractionsScreen({
  inbox,
  onOpenWork,
}: {
  inbox: Inbox;
  onOpenWork: (work: ProfileWork) => void;
}) {
  const { t } = useTranslation('my');
  // Takes the whole state, since the feed, the badge, the load state and the failure notice draw
  // on different fields.
  const state = useStore(inbox.store);
  const { openFoundChat, startDirectChat } = useChatOpener();
  const feed = interactionFeed(state);
  const { shown, endRef } = useGrowingList(feed);

  // The thread id is handed over only after the promotion was stored, and null otherwise. Once
  // promoted, the chat no longer passes the stranger filter, so its row leaves this feed.
  const continueChat = ({ other_user, thread_id }: DirectMessageSummary) =>
    openFoundChat(other_user.id, async () => ((await inbox.promoteChat(other_user.id)) ? thread_id : null));

  // The badge counts strangers' messages and work notifications, but not new followers, which the
  // card in the inbox list adds.
  const header = (
    <>
      <h2 className="dialog-title">{t('message_interaction_title')}</h2>
      <UnreadBadge count={interactionUnread(state)} />
    </>
  );

  // An empty feed may still be loading or have failed, so the load state decides what takes its
  // place. The element after the list is rendered only while rows are left to add.
  return (
    <InboxScreen
      label={t('message_interaction_title')}
      header={header}
      hasReadFailed={state.hasInteractionReadFailed}
      onClose={inbox.closeScreen}
    >
      {feed.length === 0 && (
        <EmptyList
          state={interactionsState(state)}
          glyph="✦"
          text={t('message_interaction_none')}
          onRetry={inbox.loadInbox}
        />
      )}
      <ul className="inbox-list">
        {shown.map((entry) =>
          entry.source === 'direct' ? (
            <StrangerChat
              key={entry.thread.thread_id}
              thread={entry.thread}
              onContinue={() => continueChat(entry.thread)}
            />
          ) : (
            <WorkMessage
              key={entry.message.id}
              message={entry.message}
              onOpenWork={onOpenWork}
              onStartChat={startDirectChat}
            />
          ),
        )}
      </ul>
      {shown.length < feed.length && <div ref={endRef} />}
    </InboxScreen>
  );
}
