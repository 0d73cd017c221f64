import { cutText } from '@/lib/cutText';
import { userRecord } from '@/lib/storage/userRecord';
import { asText, isRecord } from '@/lib/values';

export interface ChatBubble {
  text: string;
  type: 'user' | 'ai';
  /** The role that was asked for this answer. Older answers don't name theirs. */
  roleId?: string;
  /** True while the answer is still arriving. */
  isStreaming?: boolean;
  /** The question to send again when its answer failed. */
  retryQuery?: string;
}

export interface ChatHistoryEntry {
  title: string;
  /** ISO-8601. */
  createdAt: string;
  /** Older entries carry their time as a text in place of `createdAt`. */
  time?: string;
  msgCount: number;
  /** The server's conversation id; may be empty. */
  convId: string;
  messages: ChatBubble[];
}

const MAX_SAVED = 20;
const TITLE_LENGTH = 30;

/** Hides the asterisks of a bold text whose end hasn't arrived. They can arrive one by one. */
export function withoutOpenMark(text: string): string {
  const arrived = text.replace(/(^|[^*])\*$/, '$1');
  const start = arrived.lastIndexOf('\n\n') + 1;
  const parts = arrived.slice(start).split('**');
  if (parts.length % 2 === 1) return arrived;
  const open = parts.pop()!;
  return `${arrived.slice(0, start)}${parts.join('**')}${open}`;
}

/**
 * The bubbles after the end of a turn: none is streaming, and the question of an interrupted answer can be sent again.
 */
export const settleBubbles = (bubbles: ChatBubble[]): ChatBubble[] =>
  bubbles.map((bubble, index) =>
    bubble.isStreaming || (bubble.type === 'ai' && !bubble.text)
      ? {
          ...bubble,
          text: withoutOpenMark(bubble.text),
          isStreaming: false,
          retryQuery: bubbles[index - 1]?.text,
        }
      : bubble,
  );

function acceptBubble(value: unknown): ChatBubble[] {
  if (!isRecord(value) || typeof value.text !== 'string') return [];
  if (value.type !== 'user' && value.type !== 'ai') return [];
  return [value as unknown as ChatBubble];
}

function acceptEntry(value: unknown): ChatHistoryEntry[] {
  if (!isRecord(value) || !Array.isArray(value.messages)) return [];
  const messages = settleBubbles(value.messages.flatMap(acceptBubble));
  const msgCount = typeof value.msgCount === 'number' ? value.msgCount : messages.length;
  return [
    {
      title: asText(value.title),
      createdAt: asText(value.createdAt),
      time: asText(value.time) || undefined,
      msgCount,
      convId: asText(value.convId),
      messages,
    },
  ];
}

const savedChats = (historyKey: string) =>
  userRecord<ChatHistoryEntry[]>({
    key: (userId) => `${historyKey}_${userId}`,
    parse: (json) => (Array.isArray(json) ? json.flatMap(acceptEntry) : null),
  });

export const readChatHistories = (historyKey: string, userId: string): ChatHistoryEntry[] =>
  savedChats(historyKey).read(userId) ?? [];

export const saveChatHistories = (historyKey: string, userId: string, entries: ChatHistoryEntry[]): boolean =>
  savedChats(historyKey).write(userId, entries.slice(-MAX_SAVED));

/** Null for less than a question and its answer. */
export function toHistoryEntry(bubbles: ChatBubble[], convId: string): ChatHistoryEntry | null {
  const [question, answer] = bubbles;
  if (!question || !answer) return null;
  return {
    title: cutText(question.text, TITLE_LENGTH),
    createdAt: new Date().toISOString(),
    msgCount: bubbles.length,
    convId,
    messages: settleBubbles(bubbles),
  };
}

/** The list with its last answer changed. Without an answer, the list is returned unchanged. */
export function withLastAiMessage(
  bubbles: ChatBubble[],
  transform: (text: string) => string,
  isStreaming?: boolean,
  retryQuery?: string,
): ChatBubble[] {
  const last = bubbles.findLastIndex((bubble) => bubble.type === 'ai');
  if (last < 0) return bubbles;
  return bubbles.map((bubble, index) =>
    index === last ? { ...bubble, text: transform(bubble.text), isStreaming, retryQuery } : bubble,
  );
}
