import type { ChatMessage } from '@/services/social/directMessages';

const PENDING_PREFIX = 'optimistic-';

export const HOUR_MS = 3_600_000;

export const isPending = (message: ChatMessage) => message.id.startsWith(PENDING_PREFIX);
const timeOf = (message: ChatMessage) => Date.parse(message.created_at);

/** The local echo of a sent text, shown until the server's copy with the same id replaces it. */
export const pendingMessage = (
  id: string,
  threadId: string,
  senderId: string,
  body: string,
  now: Date,
): ChatMessage => ({
  id: PENDING_PREFIX + id,
  thread_id: threadId,
  sender_id: senderId,
  message_type: 'text',
  body,
  attachment_url: null,
  is_recalled: false,
  created_at: now.toISOString(),
  sender: null,
});

/** The same for a message and its echo: the row stays, or screen readers would say it twice. */
export const rowKey = ({ id }: ChatMessage): string => id.replace(PENDING_PREFIX, '');

const isEchoOf = (echo: ChatMessage, { id }: ChatMessage) => echo.id === PENDING_PREFIX + id;

/**
 * Adds a message that the server has stored, in place of its echo. The server's times give the order, which is then
 * the same for everybody; echoes come last.
 */
export function withStored(messages: ChatMessage[], stored: ChatMessage): ChatMessage[] {
  if (messages.some(({ id }) => id === stored.id)) return messages;
  const others = messages.filter((message) => !isEchoOf(message, stored));
  const isBefore = (message: ChatMessage) => !isPending(message) && timeOf(message) <= timeOf(stored);
  const index = others.findLastIndex(isBefore) + 1;
  return [...others.slice(0, index), stored, ...others.slice(index)];
}

export const withoutEcho = (messages: ChatMessage[], id: string): ChatMessage[] =>
  messages.filter((message) => message.id !== PENDING_PREFIX + id);

/** The loaded history, followed by the messages that were sent or received while it was loading. */
export function withHistory(messages: ChatMessage[], history: ChatMessage[]): ChatMessage[] {
  const last = history.at(-1);
  const isLater = (message: ChatMessage) =>
    isPending(message)
      ? !history.some((stored) => isEchoOf(message, stored))
      : !last || timeOf(message) > timeOf(last);
  return [...history, ...messages.filter(isLater)];
}

/** Ignores echoes, because they have the phone's time, which may be ahead of the server's. */
export function latestTime(messages: readonly ChatMessage[]): string | undefined {
  const stored = messages.filter((message) => !isPending(message) && message.created_at);
  return stored.sort((one, other) => timeOf(other) - timeOf(one))[0]?.created_at;
}

/** True for the first message, and for each one after a pause. */
export function needsTimeDivider(
  messages: readonly ChatMessage[],
  index: number,
  minPauseMs: number,
): boolean {
  const previous = messages[index - 1];
  return !previous || timeOf(messages[index]!) - timeOf(previous) >= minPauseMs;
}
