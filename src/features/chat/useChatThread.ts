import { useEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { repeatIfCut } from '@/services/api/failures';
import {
  type ChatMessage,
  fetchMessagesAfter,
  fetchThreadMessages,
  MESSAGES_PAGE_SIZE,
  sendDirectMessage,
  subscribeThreadMessages,
} from '@/services/social/directMessages';
import {
  type ChatDraft,
  chatDrafts,
  NO_DRAFT,
  type SentText,
  withGivenBack,
  withoutGivenBack,
} from './chatDrafts';
import { latestTime, pendingMessage, withHistory, withoutEcho, withStored } from './messages';

interface ChatThreadOptions {
  threadId: string | undefined;
  profileId: string | undefined;
  /** Identifies the chat before its thread is known. */
  draftKey: string;
  /** Whether to subscribe to new messages. */
  isLive?: boolean;
  /** Called for live messages, including the user's own: of those that arrive together, only for the last. */
  onArrival?(message: ChatMessage): void;
  onSent?(message: ChatMessage): void;
  onSendFailure(error: unknown): void;
}

/** The running sends, including those of pages that were left: two visits can send the same message. */
const underWay = new Set<SentText>();

/**
 * The messages and the draft of one thread; another thread needs a new component. The caller
 * loads the end of the history.
 */
export function useChatThread(options: ChatThreadOptions) {
  const { threadId, profileId, draftKey, isLive = true } = options;
  const listeners = useLatest(options);
  const [messages, setMessages] = useState<ChatMessage[]>([]);
  const drafts = chatDrafts(profileId ?? '');
  const draft = useStore(drafts, (all) => all[draftKey]?.text ?? '');
  const [isSending, setSending] = useState(false);
  /** A ref, because it also has to stop a second tap before the next render. */
  const sendGuard = useRef(false);
  const [historyEnd, setHistoryEnd] = useState<string>();
  const [hasEarlier, setHasEarlier] = useState(false);
  const histories = useLatestOnly();
  const lastArrived = useRef<ChatMessage>(null);
  const liveThreadId = profileId && isLive ? threadId : undefined;

  const readDraft = () => drafts.getState()[draftKey] ?? NO_DRAFT;
  const changeDraft = (change: Partial<ChatDraft>) =>
    drafts.setState({ [draftKey]: { ...readDraft(), ...change } });

  /**
   * After a lost answer, the stored message shows that it did arrive, although its text may have been
   * restored into the draft.
   */
  function settleDraft(stored: readonly ChatMessage[]): void {
    for (const sent of underWay) if (stored.some(({ id }) => id === sent.id)) underWay.delete(sent);
    const { unanswered, text } = readDraft();
    if (!unanswered || !stored.some(({ id }) => id === unanswered.id)) return;
    changeDraft({ unanswered: null, text: withoutGivenBack(text, unanswered) });
  }

  function receive(message: ChatMessage): void {
    setMessages((list) => withStored(list, message));
    settleDraft([message]);
    // After a long absence hundreds may arrive at once.
    if (!lastArrived.current) {
      queueMicrotask(() => {
        listeners.current.onArrival?.(lastArrived.current!);
        lastArrived.current = null;
      });
    }
    lastArrived.current = message;
  }
  const latest = useLatest({ receive, historyEnd });

  useEffect(() => {
    if (!liveThreadId) return;
    return subscribeThreadMessages(liveThreadId, latest.current.receive, () => latest.current.historyEnd);
  }, [liveThreadId, latest]);

  // A channel that joined while the history was loading couldn't catch up yet, because it didn't
  // know the last message.
  useLatestLoad(liveThreadId && historyEnd ? `${liveThreadId}:${historyEnd}` : null, async (signal) => {
    const missed = await fetchMessagesAfter(liveThreadId!, historyEnd!);
    if (!signal.aborted) missed.forEach(receive);
  });

  /** Not through `receive`, which takes messages for new ones. */
  async function loadEarlier(): Promise<void> {
    const isCurrent = histories.watch();
    const page = await fetchThreadMessages(threadId!, MESSAGES_PAGE_SIZE, messages[0]);
    if (!isCurrent()) return;
    setMessages((list) => [...page, ...list]);
    setHasEarlier(page.length === MESSAGES_PAGE_SIZE);
  }

  /** Shows the text at once and empties the draft, which is restored after a failure. */
  async function send(text: string): Promise<void> {
    if (!text.trim() || !threadId || !profileId || sendGuard.current) return;
    const { unanswered } = readDraft();
    const sent: SentText = { id: unanswered?.text === text ? unanswered.id : randomUuid(), text };
    underWay.add(sent);
    sendGuard.current = true;
    setSending(true);
    changeDraft({ text: '', unanswered: sent });
    setMessages((list) => [...list, pendingMessage(sent.id, threadId, profileId, text, new Date())]);
    try {
      const stored = await repeatIfCut(() =>
        sendDirectMessage(threadId, profileId, text, undefined, sent.id),
      );
      settleDraft([stored]);
      setMessages((list) => withStored(list, stored));
      listeners.current.onSent?.(stored);
    } catch (error) {
      // If it isn't pending any more, the live copy has already confirmed it.
      if (!underWay.delete(sent)) return;
      setMessages((list) => withoutEcho(list, sent.id));
      const { text: typedSince, unanswered: last } = readDraft();
      // Another visit that sent the same message may have restored it already.
      if (last?.id !== sent.id || !last.isGivenBack) changeDraft(withGivenBack(typedSince, sent));
      listeners.current.onSendFailure(error);
    } finally {
      sendGuard.current = false;
      setSending(false);
    }
  }

  return {
    messages,
    draft,
    setDraft: (text: string) => changeDraft({ text }),
    isSending,
    send,
    /** Reads the messages before the shown ones; missing if there are none. */
    loadEarlier: hasEarlier ? loadEarlier : undefined,
    /** Takes the newest page of the thread. */
    showHistory(history: ChatMessage[]) {
      histories.end();
      setHasEarlier(history.length === MESSAGES_PAGE_SIZE);
      setHistoryEnd(latestTime(history) ?? new Date(0).toISOString());
      setMessages((list) => withHistory(list, history));
      settleDraft(history);
    },
  };
}
