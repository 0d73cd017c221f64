/*
 * Marks what a screen shows as read, first through the services and then in the store. Each step
 * takes its items, unread count and newest time before the request, and lowers the category's
 * count by that number only afterwards. A failed request therefore leaves its items and count
 * unread, and sets a flag for the screen to show.
 */
import { timestampMs } from '@/lib/values';
import { markFollowNotificationsRead, markInteractionMessagesRead } from '@/services/inbox/readCursors';
import type { DirectMessageSummary } from '@/services/social/directMessageSummaries';
import { markThreadRead } from '@/services/social/directMessages';
import { countUnread, newestTimestamp, strangerChats } from './inboxLists';
import type { InboxStore } from './inboxStore';

export async function markFollowersRead(store: InboxStore): Promise<void> {
  store.setState({ hasFollowReadFailed: false });
  const follows = store.getState().followNotifications;
  // Counted before the request, as the items lose their unread mark below. The server's count may
  // exceed the list: with 12 on record and 5 unread here, 7 remain.
  const count = countUnread(follows);
  const cursor = newestTimestamp(follows.map((follow) => follow.created_at));
  // Nothing unread, or no time to mark up to: no request is made.
  if (count === 0 || !cursor) return;
  try {
    await markFollowNotificationsRead(store.profileId, cursor);
    // Works on the current list, not the one read above. A notification that arrived during the
    // request and is newer than the cursor stays unread.
    store.setState(({ followNotifications }) => ({
      followNotifications: followNotifications.map((follow) =>
        timestampMs(follow.created_at) <= timestampMs(cursor) ? { ...follow, isUnread: false } : follow,
      ),
    }));
    store.lowerUnread('follow', count);
  } catch (error) {
    console.error('[My] Failed to mark follow notifications as read:', error);
    store.setState({ hasFollowReadFailed: true });
  }
}

/**
 * Doesn't catch errors itself; markInteractionsRead attaches the handler that logs them and sets
 * the flag.
 */
async function markWorkMessagesRead(store: InboxStore): Promise<void> {
  const messages = store.getState().interactions;
  const count = countUnread(messages);
  const cursor = newestTimestamp(messages.map((message) => message.createdAt));
  if (count === 0 || !cursor) return;
  await markInteractionMessagesRead(store.profileId, cursor);
  store.setState(({ interactions }) => ({
    interactions: interactions.map((message) => ({ ...message, isUnread: false })),
  }));
  store.lowerUnread('interaction', count);
}

async function markChatRead(store: InboxStore, chat: DirectMessageSummary): Promise<void> {
  const readAt = chat.last_message_at;
  // In an async function this becomes a rejection, so it is reported like a failed request and the
  // other chats go on.
  if (!readAt) throw new Error(`Missing last message time for thread ${chat.thread_id}`);
  // One summary can cover several threads. All must be marked before its count is cleared; if one
  // fails, the chat remains unread here.
  await Promise.all(chat.thread_ids.map((threadId) => markThreadRead(threadId, store.profileId, readAt)));
  store.setState(({ directSummaries }) => ({
    directSummaries: directSummaries.map((summary) =>
      summary.thread_id === chat.thread_id ? { ...summary, unread_count: 0 } : summary,
    ),
  }));
  // Uses the count from the summary passed in, since the one in the store has just been set to 0.
  store.lowerUnread('direct', chat.unread_count);
}

/** Marks everything on the interactions screen as read. A failure doesn't affect the others. */
export async function markInteractionsRead(store: InboxStore): Promise<void> {
  store.setState({ hasInteractionReadFailed: false });
  // Builds one handler per kind of item, so that the log names what failed while the screen needs
  // just one flag.
  const failed = (what: string) => (error: unknown) => {
    console.error(`[My] Failed to mark ${what} as read:`, error);
    store.setState({ hasInteractionReadFailed: true });
  };
  // Chats without unread messages are left out, which spares their requests. Chats with a card are
  // not touched here.
  const unreadChats = strangerChats(store.getState()).filter((chat) => chat.unread_count > 0);
  // Each promise has its own catch, so one failure doesn't reject the whole, and the caller goes
  // on only when all have settled.
  await Promise.all([
    markWorkMessagesRead(store).catch(failed('profile interactions')),
    ...unreadChats.map((chat) => markChatRead(store, chat).catch(failed('interaction message'))),
  ]);
}
