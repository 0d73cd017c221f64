import { onPageLeave } from '@/lib/dom/wakeEvents';
import { userSignal } from '@/lib/state/userStore';
import { type ChatBubble, withoutOpenMark } from '@/services/insight/chatHistory';
import {
  type RoleChatRequest,
  type RoleChatStreamOptions,
  streamRoleChat,
} from '@/services/insight/roleChat/streamRoleChat';
import type { Conversation } from '@/state/conversation';

/** How a page uses the role chat service. */
export interface ChatProtocol extends Omit<RoleChatStreamOptions, 'signal' | 'onText'> {
  inputs?: RoleChatRequest['inputs'];
  offersRetry: boolean;
  onError?(error: unknown): void;
}

export const STANDARD_PROTOCOL: ChatProtocol = {
  hidesReasoning: true,
  readLimitMs: 30_000,
  offersRetry: true,
};

/** Texts for an answer bubble to which the service has sent no text. */
export interface TurnTexts {
  noLogin: string;
  nothingCame: string;
  failure: string;
}

export interface ChatRole {
  roleId: string;
  texts: TurnTexts;
  protocol?: ChatProtocol;
}

const isRunning = (chat: Conversation): boolean => chat.abortControllerRef.current !== null;

/**
 * Sends one question and streams its answer. It only writes to the conversation, so it continues
 * when the page is left.
 */
export async function sendRoleChatMessage(chat: Conversation, role: ChatRole, query: string): Promise<void> {
  if (isRunning(chat)) return;
  const { roleId, texts, protocol = STANDARD_PROTOCOL } = role;
  const { inputs, offersRetry, onError, ...streamOptions } = protocol;
  const controller = new AbortController();
  const { signal } = controller;
  userSignal().addEventListener('abort', () => controller.abort(), { signal });
  chat.abortControllerRef.current = controller;
  chat.setIsLoading(true);
  // The server's conversation belongs to the role that answered last.
  const lastRoleId = chat.currentMessages.findLast(({ type }) => type === 'ai')?.roleId ?? roleId;
  const conversationId = lastRoleId === roleId ? chat.conversationId : '';
  chat.setConversationId(conversationId);
  chat.setCurrentMessages((bubbles) => [
    ...bubbles,
    { type: 'user', text: query },
    { type: 'ai', roleId, text: '', isStreaming: true },
  ]);
  chat.keepConversation();
  // Whoever closes the app during an answer finds again what has arrived of it.
  signal.addEventListener('abort', onPageLeave(chat.keepConversation));

  const append = (piece: string) => {
    if (!signal.aborted) chat.updateLastAiMessage((text) => text + piece, true);
  };
  const finish = (fallback: string) => chat.updateLastAiMessage((text) => text || fallback, false);

  // After this turn was aborted, the bubbles, the id and the loading flag may belong to another turn.
  try {
    const request = { role_id: roleId, query, inputs, conversation_id: conversationId || undefined };
    const end = await streamRoleChat(request, { ...streamOptions, signal, onText: append });
    if (signal.aborted) return;
    if (end?.conversationId) chat.setConversationId(end.conversationId);
    if (end) finish(end.isComplete ? '…' : texts.nothingCame);
    else finish(texts.noLogin);
  } catch (error) {
    if (signal.aborted) return;
    onError?.(error);
    const retryQuery = offersRetry ? query : undefined;
    chat.updateLastAiMessage((text) => withoutOpenMark(text) || texts.failure, false, retryQuery);
  }
  chat.abortStreaming();
}

/** Removes the failed answer and asks its role the question again, at the end of the conversation. */
export function retryRoleChatMessage(chat: Conversation, role: ChatRole, failed: ChatBubble): void {
  if (isRunning(chat) || !failed.retryQuery) return;
  chat.setCurrentMessages((bubbles) => bubbles.filter((bubble) => bubble !== failed));
  void sendRoleChatMessage(chat, { ...role, roleId: failed.roleId ?? role.roleId }, failed.retryQuery);
}

/** Saves the conversation to the history and starts an empty one. An answer that is still arriving continues. */
export function closeConversation(chat: Conversation): void {
  chat.keepConversation();
  chat.openConversation();
}
