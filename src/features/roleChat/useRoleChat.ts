import { useEffect, useMemo, useRef } from 'react';
import { warmUpMarkdown } from '@/lib/dom/markdown';
import { useLatest } from '@/lib/react/useLatest';
import type { ChatBubble } from '@/services/insight/chatHistory';
import type { Conversation } from '@/state/conversation';
import { type ChatRole, retryRoleChatMessage, sendRoleChatMessage } from './turn';

/**
 * `send` and `retry` keep their identity, so that components which only use them don't render during
 * a streaming answer.
 */
export function useRoleChat(chat: Conversation, role: ChatRole, onSend?: () => void) {
  const latest = useLatest({ chat, role, onSend });
  const askedRoleId = useRef(role.roleId);
  const { abortStreaming } = chat;

  useEffect(warmUpMarkdown, []);

  useEffect(() => {
    if (askedRoleId.current === role.roleId) return;
    askedRoleId.current = role.roleId;
    abortStreaming();
  }, [role.roleId, abortStreaming]);

  return useMemo(
    () => ({
      send(query: string) {
        latest.current.onSend?.();
        void sendRoleChatMessage(latest.current.chat, latest.current.role, query);
      },
      retry: (failed: ChatBubble) => retryRoleChatMessage(latest.current.chat, latest.current.role, failed),
    }),
    [latest],
  );
}
