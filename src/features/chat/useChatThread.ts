import { useEffect, useRef, useState } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import {
  type ChatMessage,
  sendDirectMessage,
  subscribeThreadMessages,
} from '@/services/social/directMessages';
import { latestTime, pendingMessage, withArrived, withHistory, withStored } from './messages';

interface ChatThreadOptions {
  threadId: string | undefined;
  profileId: string | undefined;
  /** Whether new messages are listened for. */
  isLive?: boolean;
  /** Hears every live message, also the user's own. */
  onArrival?(message: ChatMessage): void;
  onSent?(message: ChatMessage): void;
  onSendFailure(error: unknown): void;
}

/** The messages and the draft of one thread; another thread needs a new component. The caller loads the history. */
export function useChatThread(options: ChatThreadOptions) {
  const { threadId, profileId, isLive = true } = options;
  const listeners = useLatest(options);
  const [messages, setMessages] = useState<ChatMessage[]>([]);
  const [draft, setDraft] = useState('');
  const [isSending, setSending] = useState(false);
  /** Holds at once, also against a second tap before the next render. */
  const sendGuard = useRef(false);
  const historyEnd = useRef<string>(undefined);

  useEffect(() => {
    if (!threadId || !profileId || !isLive) return;
    const onMessage = (message: ChatMessage) => {
      setMessages((list) => withArrived(list, message));
      listeners.current.onArrival?.(message);
    };
    return subscribeThreadMessages(threadId, onMessage, () => historyEnd.current);
  }, [threadId, profileId, isLive, listeners]);

  /** Shows the text at once and empties the draft; a failure gives it back. */
  async function send(text: string): Promise<void> {
    if (!text.trim() || !threadId || !profileId || sendGuard.current) return;
    const pending = pendingMessage(threadId, profileId, text, new Date());
    sendGuard.current = true;
    setSending(true);
    setDraft('');
    setMessages((list) => [...list, pending]);
    try {
      const stored = await sendDirectMessage(threadId, profileId, text);
      setMessages((list) => withStored(list, pending.id, stored));
      listeners.current.onSent?.(stored);
    } catch (error) {
      setMessages((list) => list.filter(({ id }) => id !== pending.id));
      setDraft((typedSince) => (typedSince ? `${text}\n${typedSince}` : text));
      listeners.current.onSendFailure(error);
    } finally {
      sendGuard.current = false;
      setSending(false);
    }
  }

  return {
    messages,
    draft,
    setDraft,
    isSending,
    send,
    showHistory(history: ChatMessage[]) {
      historyEnd.current = latestTime(history) ?? new Date(0).toISOString();
      setMessages((list) => withHistory(list, history));
    },
  };
}
