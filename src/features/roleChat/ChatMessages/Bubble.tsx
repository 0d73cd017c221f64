/*
 * Draws one message of a chat. A question is plain text, while an answer has the name of its
 * speaker and is rendered as Markdown. An answer that is still streaming shows dots until its
 * first text arrives, and a retry button appears only once it has ended.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { MarkdownText } from '@/components/controls/MarkdownText/MarkdownText';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import { classNames } from '@/lib/dom/classNames';
import { type ChatBubble, withoutOpenMark } from '@/services/insight/chatHistory';

const MARKDOWN_CLASSES = {
  p: 'chat-markdown-paragraph',
  strong: 'chat-markdown-strong',
  em: 'chat-markdown-emphasis',
  ol: 'chat-markdown-list chat-markdown-list-ordered',
  ul: 'chat-markdown-list chat-markdown-list-unordered',
  li: 'chat-markdown-list-item',
};

export interface BubbleProps {
  bubble: ChatBubble;
  speaker: string;
  retryLabel?: string;
  onRetry?: (failed: ChatBubble) => void;
}

/**
 * Because of memo, a bubble renders again only if one of its props is a different value. A growing
 * answer must therefore come as a new object each time; text changed inside the old one wouldn't
 * show.
 */
export const Bubble = memo(function Bubble({ bubble, speaker, retryLabel, onRetry }: BubbleProps) {
  const { t } = useTranslation();
  const { type, text, isStreaming, retryQuery } = bubble;
  if (type === 'user') {
    return (
      <div className="role-bubble is-question" data-text-selectable="true">
        {text}
      </div>
    );
  }
  // Text that is still streaming goes through withoutOpenMark first; a finished answer is rendered
  // as it stands. Retrying needs both a handler and the query stored in the bubble.
  return (
    <div
      className={classNames('role-bubble is-answer', isStreaming && 'is-streaming')}
      data-text-selectable="true"
    >
      <div className="role-bubble-speaker">{speaker}</div>
      {isStreaming && !text ? (
        <BouncingDots label={t('role_chat.typing')} />
      ) : (
        <MarkdownText text={isStreaming ? withoutOpenMark(text) : text} tagClasses={MARKDOWN_CLASSES} />
      )}
      {onRetry && retryQuery && !isStreaming && (
        <button type="button" className="role-bubble-retry" onClick={() => onRetry(bubble)}>
          {retryLabel}
        </button>
      )}
    </div>
  );
});
