import type { ChatMessage } from '@/services/social/directMessages';

const PENDING_PREFIX = 'optimistic-';

export const HOUR_MS = 3_600_000;

const isPending = (message: ChatMessage) => message.id.startsWith(PENDING_PREFIX);
const timeOf = (message: ChatMessage) => Date.parse(message.created_at);

/** The local echo of a text, until the server's copy takes its place. */
export const pendingMessage = (threadId: string, senderId: string, body: string, now: Date): ChatMessage => ({
  id: `${PENDING_PREFIX}${now.getTime()}`,
  thread_id: threadId,
  sender_id: senderId,
  message_type: 'text',
  body,
  attachment_url: null,
  is_recalled: false,
  created_at: now.toISOString(),
  sender: null,
});

const isEchoOf = (echo: ChatMessage, message: ChatMessage) =>
  isPending(echo) && echo.sender_id === message.sender_id && echo.body?.trim() === message.body?.trim();

/** Adds a live message, unless the list has it already, or its echo. One that was overtaken gets its place. */
export function withArrived(messages: ChatMessage[], arrived: ChatMessage): ChatMessage[] {
  const isKnown = messages.some((message) => message.id === arrived.id || isEchoOf(message, arrived));
  if (isKnown) return messages;
  const later = messages.findIndex((message) => !isPending(message) && timeOf(message) > timeOf(arrived));
  return later < 0
    ? [...messages, arrived]
    : [...messages.slice(0, later), arrived, ...messages.slice(later)];
}

/** Puts the stored message in its echo's place, and nowhere else. */
export const withStored = (messages: ChatMessage[], pendingId: string, stored: ChatMessage): ChatMessage[] =>
  messages
    .filter(({ id }) => id !== stored.id)
    .map((message) => (message.id === pendingId ? stored : message));

/** The loaded history, followed by what was sent or arrived while it was on its way. */
export function withHistory(messages: ChatMessage[], history: ChatMessage[]): ChatMessage[] {
  const last = history.at(-1);
  const isLater = (message: ChatMessage) => isPending(message) || !last || timeOf(message) > timeOf(last);
  return [...history, ...messages.filter(isLater)];
}

/** Echoes don't count: they carry the phone's time, which may be ahead of the server's. */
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
