import { Fragment, type ReactNode, useLayoutEffect, useRef } from 'react';
import type { ChatMessage } from '@/services/social/directMessages';
import { formatLocalTime } from '@/services/time/dateFormats';
import { needsTimeDivider } from './messages';
import './ChatPane.css';

interface ChatPaneProps {
  messages: readonly ChatMessage[];
  /** A pause of this length gets a time divider. */
  minPauseMs: number;
  /** Shown in place of the messages: loading, empty. */
  placeholder: ReactNode;
  renderMessage: (message: ChatMessage) => ReactNode;
}

/** Stays at its bottom: after a new message, when an image has loaded and when the keyboard takes room. */
export function ChatPane({ messages, minPauseMs, placeholder, renderMessage }: ChatPaneProps) {
  const pane = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const element = pane.current!;
    const observer = new ResizeObserver(() => element.scrollTo({ top: element.scrollHeight }));
    observer.observe(element);
    observer.observe(element.firstElementChild!);
    return () => observer.disconnect();
  }, []);

  return (
    <div ref={pane} className="thread-pane" role="log">
      <div className="thread-pane-rows">
        {placeholder ||
          messages.map((message, index) => (
            <Fragment key={message.id}>
              {needsTimeDivider(messages, index, minPauseMs) && (
                <time className="thread-pane-time" dateTime={message.created_at}>
                  {formatLocalTime(message.created_at)}
                </time>
              )}
              {renderMessage(message)}
            </Fragment>
          ))}
      </div>
    </div>
  );
}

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
          {children}
        </div>
      </div>
    </div>
  );
}
