import { randomUuid } from '@/lib/crypto/randomUuid';
import { onWake } from '@/lib/dom/wakeEvents';
import { backendClient } from '@/platform/backendClient';
import { watchInserts } from '@/platform/rowInserts';
import { fetchAllRows } from '@/services/api/allRows';
import { bffFetch } from '@/services/api/bffFetch';
import { ifProcedureExists } from '@/services/api/missingProcedure';
import { refusalText, replyBody } from '@/services/api/replies';
import { i18next } from '@/texts/setup';
import { fetchPublicProfilesByIds, type PublicProfile, withProfiles } from './publicProfiles';

/** A row of `chat_messages`. */
export interface ChatMessageRow {
  id: string;
  thread_id: string;
  sender_id: string;
  message_type: 'text' | 'image';
  body: string | null;
  attachment_url: string | null;
  is_recalled: boolean;
  created_at: string;
}

export interface ChatMessage extends ChatMessageRow {
  sender: PublicProfile | null;
}

export interface ChatThreadMember {
  id: string;
  thread_id: string;
  user_id: string;
  role: string;
  last_read_at: string | null;
  is_muted: boolean;
  joined_at: string;
  user: PublicProfile | null;
}

/**
 * "first_message": the user may send one message before the other person accepts; "waiting": that message was
 * sent; "deleted": the other person has no account any more; "open": no limit. The server decides.
 */
export type DirectMessageSendState = (typeof LIMITED_STATES)[number] | 'open';

const LIMITED_STATES = ['first_message', 'waiting', 'deleted'] as const;

const MESSAGE_COLUMNS =
  'id, thread_id, sender_id, message_type, body, attachment_url, is_recalled, created_at';
const MEMBER_COLUMNS = 'id, thread_id, user_id, role, last_read_at, is_muted, joined_at';
export const MESSAGES_PAGE_SIZE = 50;

/** The id of the direct thread with this profile, which is created if there is none. */
export async function createDirectThread(profileId: string): Promise<string> {
  const path = `/api/social/threads/direct/${encodeURIComponent(profileId)}`;
  const reply = await bffFetch(path, { method: 'POST' });
  const { detail, thread_id } = await replyBody(reply);
  if (reply.ok && typeof thread_id === 'string') return thread_id;
  const told = refusalText(detail) || 'Failed to create thread';
  throw new Error(
    told.toLowerCase().includes('mutual follow')
      ? i18next.t('alert_dm_mutual_required', { ns: 'social' })
      : told,
  );
}

function withSenders(rows: ChatMessageRow[]): Promise<ChatMessage[]> {
  return withProfiles(rows, 'sender_id', 'sender');
}

const messages = () => backendClient.from('chat_messages').select<string, ChatMessageRow>(MESSAGE_COLUMNS);
const newestMessages = (threadId: string) =>
  messages()
    .eq('thread_id', threadId)
    .order('created_at', { ascending: false })
    .order('id', { ascending: false });

/** The newest messages, or those right before the message `before`; oldest first. */
export async function fetchThreadMessages(
  threadId: string,
  limit = MESSAGES_PAGE_SIZE,
  before?: Pick<ChatMessage, 'id' | 'created_at'>,
): Promise<ChatMessage[]> {
  let query = newestMessages(threadId);
  if (before) {
    const time = `"${before.created_at}"`;
    query = query.or(`created_at.lt.${time},and(created_at.eq.${time},id.lt.${before.id})`);
  }
  const { data } = await query.limit(limit).throwOnError();
  return withSenders(data.reverse());
}

/** All messages since the server time `after`; oldest first. */
export async function fetchMessagesAfter(threadId: string, after: string): Promise<ChatMessage[]> {
  const rows = await fetchAllRows(() =>
    messages().eq('thread_id', threadId).gt('created_at', after).order('created_at').order('id'),
  );
  return withSenders(rows);
}

/** A message that is sent again with the same `id` is stored only once. */
export async function sendDirectMessage(
  threadId: string,
  senderId: string,
  text: string,
  attachmentUrl?: string,
  id = randomUuid(),
): Promise<ChatMessage> {
  const content = {
    message_type: attachmentUrl ? 'image' : 'text',
    body: text.trim() || null,
    attachment_url: attachmentUrl || null,
  };
  const { data } = await ifProcedureExists<{ data: unknown }>(
    backendClient
      .rpc('send_direct_message', {
        p_thread_id: threadId,
        p_message_type: content.message_type,
        p_body: content.body,
        p_attachment_url: content.attachment_url,
        p_id: id,
      })
      .limit(1)
      .maybeSingle()
      .throwOnError(),
    async () =>
      backendClient
        .from('chat_messages')
        .insert({ id, thread_id: threadId, sender_id: senderId, ...content })
        .select(MESSAGE_COLUMNS)
        .maybeSingle()
        .throwOnError(),
  );
  if (!data) throw new Error('Failed to send direct message');
  const message = data as ChatMessageRow;
  // The message is stored: if this lookup fails, the user must not be asked to send it again.
  const profiles = await fetchPublicProfilesByIds([message.sender_id]).catch(() => null);
  return { ...message, sender: profiles?.get(message.sender_id) ?? null };
}

export async function fetchDirectMessageSendState(threadId: string): Promise<DirectMessageSendState> {
  const { data } = await ifProcedureExists<{ data: unknown }>(
    backendClient.rpc('get_direct_message_send_state', { p_thread_id: threadId }).throwOnError(),
    () => ({ data: 'open' }),
  );
  return LIMITED_STATES.find((state) => state === data) ?? 'open';
}

/** Marks the thread read up to the time, or up to now. */
export async function markThreadRead(threadId: string, profileId: string, readAt?: string): Promise<void> {
  const { data } = await backendClient
    .rpc('mark_chat_thread_read', {
      p_profile_id: profileId,
      p_thread_id: threadId,
      p_read_at: readAt ?? null,
    })
    .throwOnError();
  if (!data) throw new Error('Failed to update direct message read state');
}

export async function fetchThreadMembers(threadId: string): Promise<ChatThreadMember[]> {
  const { data } = await backendClient
    .from('chat_thread_members')
    .select(MEMBER_COLUMNS)
    .eq('thread_id', threadId)
    .throwOnError();
  const members = data as Omit<ChatThreadMember, 'user'>[];
  return withProfiles(members, 'user_id', 'user');
}

/**
 * Calls `onMessage` for each new message of the thread, in order. Returns a cleanup function. Messages that
 * were sent while the connection was lost follow when it is back. `historyEnd` returns the server time up to
 * which the caller has read the thread, so that no message is missed between that read and the subscription.
 */
export function subscribeThreadMessages(
  threadId: string,
  onMessage: (message: ChatMessage) => void,
  historyEnd?: () => string | undefined,
): () => void {
  let stopped = false;
  const delivered = new Set<string>();
  // Always a server time, because the phone's clock may be wrong by minutes.
  let deliveredUntil: string | null = null;
  /** Set while the last read isn't answered, or has failed: the next one then includes its message. */
  let isBehind = false;

  const deliver = (arrived: ChatMessage[]) => {
    for (const message of arrived.filter(({ id }) => !delivered.has(id))) {
      if (stopped) return;
      delivered.add(message.id);
      deliveredUntil = message.created_at;
      onMessage(message);
    }
  };
  const deliverOne = async (id: string) => {
    if (delivered.has(id)) return;
    if (isBehind) return deliverMissed();
    isBehind = true;
    const { data } = await messages().eq('id', id).throwOnError();
    deliver(await withSenders(data));
    isBehind = false;
  };
  const findStart = async () => {
    const { data } = await newestMessages(threadId).limit(1).throwOnError();
    deliveredUntil = data[0]?.created_at ?? new Date(0).toISOString();
  };
  const deliverMissed = async () => {
    if (delivered.size === 0) deliveredUntil = historyEnd?.() ?? deliveredUntil;
    if (deliveredUntil === null) return findStart();
    isBehind = true;
    deliver(await fetchMessagesAfter(threadId, deliveredUntil));
    isBehind = false;
  };

  // Each message is read again with its sender. They are processed one after another, to keep their order.
  let delivery = Promise.resolve();
  const enqueue = (step: () => Promise<void>) => {
    delivery = delivery.then(() => (stopped ? undefined : step())).catch(() => {});
  };
  enqueue(findStart);
  const stopWatching = watchInserts<ChatMessageRow>(
    { topic: `chat:${threadId}`, table: 'chat_messages', filter: `thread_id=eq.${threadId}` },
    ({ id }) => enqueue(() => deliverOne(id)),
    () => enqueue(deliverMissed),
  );
  const stopWaking = onWake(['visible', 'online'], () => {
    enqueue(async () => {
      if (isBehind) await deliverMissed();
    });
  });
  return () => {
    stopped = true;
    stopWaking();
    stopWatching();
  };
}

/** Calls `onMessage` for each new message that others send to the profile. */
export const subscribeIncomingDirectMessages = (
  profileId: string,
  onMessage: (row: ChatMessageRow) => void,
): (() => void) =>
  watchInserts<ChatMessageRow>({ topic: `chat:incoming:${profileId}`, table: 'chat_messages' }, (row) => {
    if (row.sender_id && row.sender_id !== profileId) onMessage(row);
  });
