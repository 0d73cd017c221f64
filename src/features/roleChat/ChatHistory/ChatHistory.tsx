/*
 * Lists past conversations with the newest on top, or a text if there are none. A click hands the
 * whole entry to onOpen.
 */
import type { ChatHistoryEntry } from '@/services/insight/chatHistory';
import { formatRelativeTimeLocal } from '@/services/time/dateFormats';
import './ChatHistory.css';

export interface HistoryTexts {
  title: string;
  empty: string;
  messageCount(count: number): string;
}

interface ChatHistoryProps {
  /** Oldest first. */
  entries: ChatHistoryEntry[];
  texts: HistoryTexts;
  onOpen: (entry: ChatHistoryEntry) => void;
}

export function ChatHistory({ entries, texts, onOpen }: ChatHistoryProps) {
  // The keys are set before the order is reversed, so an entry added at the end leaves the keys of
  // the older ones alone. Entries without createdAt show their stored time text.
  const rows = entries.map((entry, index) => (
    <li key={index}>
      <button type="button" className="role-history-entry" onClick={() => onOpen(entry)}>
        <span className="role-history-question">{entry.title}</span>
        <span>{entry.createdAt ? formatRelativeTimeLocal(entry.createdAt) : entry.time}</span>
        <span>{texts.messageCount(entry.msgCount)}</span>
      </button>
    </li>
  ));
  // Reversing in place is fine for rows, a new array from map; the entries prop keeps its order.
  return (
    <section className="role-history">
      <h2>{texts.title}</h2>
      {rows.length > 0 ? <ul>{rows.reverse()}</ul> : <p className="role-history-empty">{texts.empty}</p>}
    </section>
  );
}
