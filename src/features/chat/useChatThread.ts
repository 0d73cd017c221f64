import { useEffect, useRef, useState } from 'react';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { repeatLost } from '@/services/api/sendOnce';
import {
  type ChatMessage,
  fetchMessagesAfter,
  sendDirectMessage,
  subscribeThreadMessages,
} from '@/services/social/directMessages';
import { latestTime, pendingMessage, withArrived, withHistory, withoutEcho, withStored } from './messages';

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
  const [historyEnd, setHistoryEnd] = useState<string>();
  const liveThreadId = profileId && isLive ? threadId : undefined;

  /** The last message, until an answer or its live copy tells that it has arrived. */
  const unanswered = useRef<{ id: string; text: string } | null>(null);

  function receive(message: ChatMessage): void {
    setMessages((list) => withArrived(list, message));
    const sent = unanswered.current;
    if (sent?.id === message.id) {
      unanswered.current = null;
      // After a lost answer the text had been given back.
      if (!sendGuard.current) setDraft((text) => (text === sent.text ? '' : text));
    }
    listeners.current.onArrival?.(message);
  }
  const latest = useLatest({ receive, historyEnd });

  useEffect(() => {
    if (!liveThreadId) return;
    return subscribeThreadMessages(liveThreadId, latest.current.receive, () => latest.current.historyEnd);
  }, [liveThreadId, latest]);

  // A channel that joined while the history was on its way didn't know from where to catch up.
  useLatestLoad(liveThreadId && historyEnd ? `${liveThreadId}:${historyEnd}` : null, async (signal) => {
    const missed = await fetchMessagesAfter(liveThreadId!, historyEnd!);
    if (!signal.aborted) missed.forEach(receive);
  });

  /** Shows the text at once and empties the draft; a failure gives it back. */
  async function send(text: string): Promise<void> {
    if (!text.trim() || !threadId || !profileId || sendGuard.current) return;
    const sent = unanswered.current?.text === text ? unanswered.current : { id: randomUuid(), text };
    unanswered.current = sent;
    sendGuard.current = true;
    setSending(true);
    setDraft('');
    setMessages((list) => [...list, pendingMessage(sent.id, threadId, profileId, text, new Date())]);
    try {
      const stored = await repeatLost(() => sendDirectMessage(threadId, profileId, text, undefined, sent.id));
      unanswered.current = null;
      setMessages((list) => withStored(list, stored));
      listeners.current.onSent?.(stored);
    } catch (error) {
      // The live copy was the answer.
      if (unanswered.current !== sent) return;
      setMessages((list) => withoutEcho(list, sent.id));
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
      setHistoryEnd(latestTime(history) ?? new Date(0).toISOString());
      setMessages((list) => withHistory(list, history));
    },
  };
}
