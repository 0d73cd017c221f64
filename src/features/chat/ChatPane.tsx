import { memo, type ReactNode } from 'react';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { LoadMore } from '@/components/controls/LoadMore';
import { LongText } from '@/components/controls/LongText';
import type { ChatMessage } from '@/services/social/directMessages';
import { formatLocalTime } from '@/services/time/dateFormats';
import { needsTimeDivider, rowKey } from './messages';
import { useChatPosition } from './useChatPosition';
import './ChatPane.css';

interface ChatPaneProps {
  messages: readonly ChatMessage[];
  /** A time divider is shown after a pause of at least this length. */
  minPauseMs: number;
  history: { loading: boolean; hasFailed: boolean; reload(): unknown };
  /** Missing if there are no messages before the given ones. */
  loadEarlier: (() => Promise<void>) | undefined;
  /** Shown while there are no messages. */
  loadingNotice: ReactNode;
  emptyNotice: ReactNode;
  /** Must keep its identity while somebody types: a new one renders all messages again. */
  renderMessage: (message: ChatMessage) => ReactNode;
}

/** The messages of a chat. Earlier ones are loaded when the user scrolls up. */
export function ChatPane({
  messages,
  minPauseMs,
  history,
  loadEarlier,
  loadingNotice,
  emptyNotice,
  renderMessage,
}: ChatPaneProps) {
  const pane = useChatPosition(messages);
  const isEmpty = messages.length === 0;

  function notice(): ReactNode {
    if (history.loading) return isEmpty && loadingNotice;
    // Also shown above messages that were sent meanwhile, since the earlier ones are missing.
    if (history.hasFailed) return <LoadFailed small={!isEmpty} onRetry={history.reload} />;
    if (loadEarlier) return <LoadMore load={loadEarlier} />;
    return isEmpty && emptyNotice;
  }

  return (
    <div ref={pane} className="thread-pane" role="log">
      <div className="thread-pane-rows">
        {notice()}
        {messages.map((message, index) => (
          <Message
            key={rowKey(message)}
            message={message}
            hasTime={needsTimeDivider(messages, index, minPauseMs)}
            render={renderMessage}
          />
        ))}
      </div>
    </div>
  );
}

interface MessageProps {
  message: ChatMessage;
  hasTime: boolean;
  render: ChatPaneProps['renderMessage'];
}

const Message = memo(function Message({ message, hasTime, render }: MessageProps) {
  return (
    <>
      {hasTime && (
        <time className="thread-pane-time" dateTime={message.created_at}>
          {formatLocalTime(message.created_at)}
        </time>
      )}
      {render(message)}
    </>
  );
});

interface ChatRowProps {
  tone: 'own' | 'other' | 'leader';
  avatar: ReactNode;
  sender?: ReactNode;
  children: ReactNode;
}

export function ChatRow({ tone, avatar, sender, children }: ChatRowProps) {
  return (
    <div className={`thread-row thread-row--${tone}`}>
      {avatar}
      <div className="thread-row-main">
        {sender && <div className="thread-row-sender person-name">{sender}</div>}
        <div className="thread-row-bubble" dir="auto" data-text-selectable="true">
          {typeof children === 'string' ? <LongText text={children} /> : children}
        </div>
      </div>
    </div>
  );
}
