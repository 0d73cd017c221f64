/*
 * Renders the messages of a conversation as bubbles and leaves the scrolling to followEnd. While
 * an answer is awaited, a typing bubble is added for display only; the conversation itself isn't
 * changed.
 */
import { useLayoutEffect, useRef } from 'react';
import type { ChatBubble } from '@/services/insight/chatHistory';
import type { Conversation } from '@/state/conversation';
import { Bubble, type BubbleProps } from './Bubble';
import { followEnd } from './followEnd';
import './ChatMessages.css';

/**
 * One shared object, so the bubble prop stays the same between renders.
 */
const TYPING: ChatBubble = { type: 'ai', text: '', isStreaming: true };

interface ChatMessagesProps extends Omit<BubbleProps, 'bubble'> {
  chat: Pick<Conversation, 'currentMessages' | 'isLoading'>;
  /** Names the role of each answer, on pages whose role can change. */
  speakerOf?: (roleId: string) => string;
}

/** The messages of a conversation, scrolled to the end. */
export function ChatMessages({
  chat: { currentMessages, isLoading },
  speaker,
  speakerOf = () => speaker,
  ...bubbleProps
}: ChatMessagesProps) {
  const scroller = useRef<HTMLDivElement>(null);
  // Attached once, as the scroller and its content element stay the same while mounted. The
  // cleanup function from followEnd becomes that of the effect.
  useLayoutEffect(() => followEnd(scroller.current!), []);

  // A bubble that is already streaming shows its own dots or text, so a second one would be too
  // much.
  const isWaiting = isLoading && !currentMessages.some((bubble) => bubble.isStreaming);
  return (
    <div ref={scroller} className="role-messages" role="log" aria-busy={isLoading}>
      <div className="role-messages-content">
        {(isWaiting ? [...currentMessages, TYPING] : currentMessages).map((bubble, index) => (
          <Bubble
            key={index}
            bubble={bubble}
            speaker={bubble.roleId ? speakerOf(bubble.roleId) : speaker}
            {...bubbleProps}
          />
        ))}
      </div>
    </div>
  );
}
