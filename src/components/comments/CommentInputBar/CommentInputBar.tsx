import {
  type Dispatch,
  type MouseEvent,
  type SetStateAction,
  type SyntheticEvent,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { GrowingTextArea } from '@/components/controls/GrowingTextArea';
import { LineIcon } from '@/components/media/LineIcon';
import { useIsInOverlay } from '@/components/overlays/Overlay';
import { announce } from '@/lib/dom/announce';
import { classNames } from '@/lib/dom/classNames';
import { placeOf, refocus } from '@/lib/dom/keepFocus';
import { useKeyboardOffset } from '@/lib/react/useKeyboardOffset';
import { useLatest } from '@/lib/react/useLatest';
import { useLayer } from '@/lib/react/useLayer';
import { useAuth } from '@/state/auth';
import './CommentInputBar.css';

const COLLAPSE_AFTER_MS = 200;
const TALLEST_FIELD_PX = 100;
/** Higher than the player's full screen and all sheets. */
const RAISED_LAYER = 10070;

export interface CommentInputBarProps {
  /** If it rejects or resolves to false, the text is restored and the bar stays open. */
  onSubmit: (text: string) => unknown;
  isSubmitting?: boolean;
  placeholder?: string;
  /** Stores the text elsewhere, if it must outlive the bar. */
  draft?: { text: string; setText: Dispatch<SetStateAction<string>> };
  /** For the open bar, which is then also raised above the player's full screen. */
  className?: string;
  /** What the comment is for, if the screen doesn't tell. Shown above the open bar. */
  subject?: string;
  /** Each new object opens the bar, so the caller must keep the same object between renders. */
  replyTo?: { name: string } | null;
  onCancelReply?: () => void;
  /** Called with whether the bar is open or sending. */
  onWritingChange?: (isWriting: boolean) => void;
}

/**
 * The field in which signed-in users write comments: a line in the page that opens into a bar
 * above the keyboard.
 */
export function CommentInputBar(props: CommentInputBarProps) {
  const { profile } = useAuth();
  return profile ? <InputBar {...props} /> : null;
}

/** Keeps a tap on a button from moving the focus out of the field, which would close the keyboard. */
const keepFocus = (event: MouseEvent) => event.preventDefault();

/** React bubbles the bar's events to the component that renders it, where they could start a gesture. */
const keepInside = (event: SyntheticEvent) => event.stopPropagation();

function InputBar({
  onSubmit,
  isSubmitting = false,
  placeholder,
  draft,
  className = '',
  subject,
  replyTo,
  onCancelReply,
  onWritingChange,
}: CommentInputBarProps) {
  const { t } = useTranslation('social');
  const [ownText, setOwnText] = useState('');
  const { text, setText } = draft ?? { text: ownText, setText: setOwnText };
  /** "left": still open, but no longer focused. */
  const [bar, setBar] = useState<'resting' | 'open' | 'left'>('resting');
  const [isSending, setSending] = useState(false);
  const field = useRef<HTMLTextAreaElement>(null);
  /** Whether the resting line gets the focus of the bar that has closed. */
  const returnsFocus = useRef(false);
  const isOpen = bar !== 'resting';
  const isBusy = isSubmitting || isSending;
  const replyName = replyTo?.name;
  const offset = useKeyboardOffset(bar === 'open', { fromPx: 80, gapPx: 2 });
  const isRaised = useIsInOverlay() || className !== '';

  const isWriting = isOpen || isBusy;
  const reportWriting = useLatest(onWritingChange);
  useEffect(() => {
    if (!isWriting) return;
    reportWriting.current?.(true);
    return () => reportWriting.current?.(false);
  }, [isWriting, reportWriting]);

  // A tap on "reply" opens the bar. On mount, a reply that was begun earlier doesn't.
  const [seenReply, setSeenReply] = useState(replyTo);
  if (replyTo !== seenReply) {
    setSeenReply(replyTo);
    if (replyTo) setBar('open');
  }

  // iPhones open the keyboard only if the field gets the focus within the tap.
  useLayoutEffect(() => {
    if (bar === 'open' && !isBusy) field.current?.focus();
  }, [bar, isBusy]);

  useEffect(() => {
    if (bar !== 'left' || isBusy) return;
    // A tap on "reply" may have just opened it again.
    const collapse = () => setBar((current) => (current === 'left' ? 'resting' : current));
    const timer = setTimeout(collapse, COLLAPSE_AFTER_MS);
    return () => clearTimeout(timer);
  }, [bar, isBusy]);

  // The written text is kept for the next time.
  useLayer(isOpen, () => {
    returnsFocus.current = true;
    setBar('resting');
  });

  const submit = async () => {
    const message = text.trim();
    if (!message || isBusy) return;
    setSending(true);
    const isSent = await Promise.resolve(message)
      .then(onSubmit)
      .then(
        (answer) => answer !== false,
        () => false,
      );
    // The draft is kept until the answer has arrived, since the app may be closed before.
    if (isSent) {
      setText((latest) => (latest === text ? '' : latest));
      announce(t('comment_sent'));
      returnsFocus.current = document.activeElement === document.body;
    }
    setSending(false);
    // Somebody who is writing another comment by now mustn't go on in this one.
    const isWritingElsewhere = document.activeElement?.matches('input:enabled, textarea:enabled');
    setBar(isSent || isWritingElsewhere ? 'resting' : 'open');
  };

  const hint =
    replyName === undefined
      ? placeholder || t('placeholder_leave_comment')
      : t('reply_to_placeholder', { name: replyName });
  const headings = [replyName !== undefined && `${t('reply_prefix')} @${replyName}`, subject].filter(Boolean);

  if (!isOpen) {
    const keptText = text.trim();
    return (
      <div className="guardian-input" data-keep-clear>
        <div className="guardian-input-row">
          <button
            ref={(line) => {
              if (returnsFocus.current && line) refocus(placeOf(line));
              returnsFocus.current = false;
            }}
            type="button"
            className={classNames(
              'field guardian-textarea guardian-textarea--resting',
              keptText && 'guardian-textarea--kept',
            )}
            onClick={() => setBar('open')}
          >
            {keptText || hint}
          </button>
          <SendButton label={t('btn_send')} disabled />
        </div>
      </div>
    );
  }

  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: only watches where the focus goes.
    // biome-ignore lint/a11y/useKeyWithClickEvents: only stops the propagation of taps.
    <div
      className={`guardian-input guardian-input--active ${className}`.trim()}
      data-bottom-bar
      style={{ bottom: offset, zIndex: isRaised ? RAISED_LAYER : undefined }}
      onClick={keepInside}
      onPointerDown={keepInside}
      onFocus={() => setBar('open')}
      onBlur={(event) => {
        if (!event.currentTarget.contains(event.relatedTarget)) setBar('left');
      }}
    >
      {headings.length > 0 && (
        <div
          className={`guardian-reply-hint ${className && `${className}-reply-hint`}`.trim()}
          data-bottom-bar
        >
          <span>{headings.join(' · ')}</span>
          {replyName !== undefined && (
            <button
              type="button"
              className="icon-button"
              aria-label={t('btn_cancel_reply')}
              onMouseDown={keepFocus}
              onClick={onCancelReply}
            >
              ✕
            </button>
          )}
        </div>
      )}
      <div className="guardian-input-row">
        <GrowingTextArea
          ref={field}
          className="field guardian-textarea"
          maxHeightPx={TALLEST_FIELD_PX}
          dir="auto"
          value={isSending ? '' : text}
          placeholder={hint}
          aria-label={hint}
          disabled={isBusy}
          onChange={(event) => setText(event.target.value)}
        />
        <SendButton label={t('btn_send')} disabled={isBusy || !text.trim()} onClick={submit} />
      </div>
    </div>,
    document.body,
  );
}

function SendButton({ label, ...button }: { label: string; disabled: boolean; onClick?: () => void }) {
  return (
    <button
      type="button"
      className="guardian-send-btn"
      aria-label={label}
      onMouseDown={keepFocus}
      {...button}
    >
      <LineIcon strokeWidth={2} path="M12 19V5M6 11l6-6 6 6" />
    </button>
  );
}
