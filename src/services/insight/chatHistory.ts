import { storedRecord } from '@/lib/storage/storedRecord';
import { asText, isRecord } from '@/lib/values';

export interface ChatBubble {
  text: string;
  type: 'user' | 'ai';
  /** True while the answer is still arriving. */
  isStreaming?: boolean;
  /** The question to send again when its answer failed. */
  retryQuery?: string;
}

export interface ChatHistoryEntry {
  title: string;
  /** ISO-8601. */
  createdAt: string;
  msgCount: number;
  /** The server's conversation id; may be empty. */
  convId: string;
  messages: ChatBubble[];
}

const MAX_SAVED = 20;

function acceptBubble(value: unknown): ChatBubble[] {
  if (!isRecord(value) || typeof value.text !== 'string') return [];
  if (value.type !== 'user' && value.type !== 'ai') return [];
  return [value as unknown as ChatBubble];
}

function acceptEntry(value: unknown): ChatHistoryEntry[] {
  if (!isRecord(value) || !Array.isArray(value.messages)) return [];
  const messages = value.messages.flatMap(acceptBubble);
  const msgCount = typeof value.msgCount === 'number' ? value.msgCount : messages.length;
  return [
    {
      title: asText(value.title),
      createdAt: asText(value.createdAt),
      msgCount,
      convId: asText(value.convId),
      messages,
    },
  ];
}

const savedChats = storedRecord<ChatHistoryEntry[]>('vesaro_history', (parsed) =>
  Array.isArray(parsed) ? parsed.flatMap(acceptEntry) : null,
);

export const readChatHistories = (): ChatHistoryEntry[] => savedChats.read() ?? [];

export const saveChatHistories = (entries: ChatHistoryEntry[]): boolean =>
  savedChats.write(entries.slice(-MAX_SAVED));

/** The list with its last answer changed; without an answer in it the list stays as it is. */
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
