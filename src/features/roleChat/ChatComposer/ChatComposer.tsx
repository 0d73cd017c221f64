/*
 * The input row of a chat: a growing text field, a send button and, if wanted, a button that
 * switches modes. The draft is kept under the key of its chat, and a parent can replace it through
 * the handle. Clicks and the optional Enter key both end in send, which passes on the trimmed text
 * and clears the draft. Pasting is watched only to tell the user when text will be cut.
 */
import {
  type ClipboardEvent,
  type KeyboardEvent,
  type ReactNode,
  type Ref,
  useImperativeHandle,
  useRef,
} from 'react';
import { useTranslation } from 'react-i18next';
import { GrowingTextArea } from '@/components/controls/GrowingTextArea';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { BackIcon } from '@/components/media/BackIcon';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { MAX_QUESTION_LENGTH } from '@/services/insight/model/chatRoles';
import { useKeptState } from '@/state/keptState';
import { ClockIcon, SendIcon } from '../icons';
import './ChatComposer.css';

const MAX_FIELD_HEIGHT_PX = 100;
const CUT_NOTICE_MS = 4000;

export interface ComposerHandle {
  /** Replaces the draft and focuses the field. */
  fill(text: string): void;
}

interface ChatComposerProps {
  ref?: Ref<ComposerHandle>;
  /** Identifies the chat whose draft is shown. */
  draftKey: string;
  placeholder: string;
  isBusy: boolean;
  /**
   * Receives trimmed text that is never empty, and isn't called while isBusy is true.
   */
  onSend: (query: string) => void;
  /** Enter sends the message, and the button is disabled while there is no text. */
  sendsOnEnter?: boolean;
  modeButton?: { icon: 'history' | 'back'; label: string; onClick: () => void };
  /** Shown over the upper right corner. */
  children?: ReactNode;
}

export function ChatComposer(props: ChatComposerProps) {
  const { ref, draftKey, placeholder, isBusy, onSend, sendsOnEnter = false, modeButton, children } = props;
  const { t } = useTranslation();
  const field = useRef<HTMLTextAreaElement>(null);
  const [draft, setDraft] = useKeptState(`question:${draftKey}`, '');
  // Only this trimmed copy is checked and sent. The field keeps showing the draft as typed, so
  // spaces at its end don't vanish during typing.
  const query = draft.trim();

  useImperativeHandle(ref, () => ({
    fill(text) {
      setDraft(text);
      field.current?.focus();
    },
  }));

  // The check is needed here because the button is only marked with aria-disabled, which doesn't
  // stop clicks. While the chat is busy, the draft stays as it is.
  function send(): void {
    if (!query || isBusy) return;
    // Clearing the draft doesn't affect query, which was computed during the render.
    setDraft('');
    onSend(query);
  }

  function sendOnEnter(event: KeyboardEvent): void {
    // While an input method is composing, Enter confirms a candidate.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    // Without this, Enter would also put a line break into the field. Shift+Enter returns above
    // and so still starts a new line.
    event.preventDefault();
    send();
  }

  /** The field cuts a text that is too long without a word. */
  function warnOfCut({ clipboardData, currentTarget }: ClipboardEvent<HTMLTextAreaElement>): void {
    // The paste event comes before the field changes, so the new length is worked out: the
    // selected text goes and the pasted text comes. With 10 characters, 4 of them selected, and 7
    // pasted, it is 13.
    const { value, selectionStart, selectionEnd } = currentTarget;
    // The field holds a line break as one character, so a pair of CR and LF must not count as two.
    const pasted = clipboardData.getData('text/plain').replaceAll('\r\n', '\n');
    const length = value.length - (selectionEnd - selectionStart) + pasted.length;
    // A text of exactly the maximum length still fits, so there is no notice.
    if (length <= MAX_QUESTION_LENGTH) return;
    showPassingTip(t('role_chat.text_cut', { max: MAX_QUESTION_LENGTH }), CUT_NOTICE_MS);
  }

  return (
    <div className="role-composer" data-bottom-bar>
      <div className="role-composer-meta">
        {modeButton && (
          <button
            type="button"
            className="role-composer-mode"
            aria-label={modeButton.label}
            onClick={modeButton.onClick}
          >
            {modeButton.icon === 'history' ? <ClockIcon /> : <BackIcon size={14} />}
            {modeButton.label}
          </button>
        )}
        <AiContentLabel kind="generated" notice="content_generated" plain />
      </div>
      <div className="role-composer-row">
        <GrowingTextArea
          ref={field}
          className="field"
          value={draft}
          placeholder={placeholder}
          aria-label={placeholder}
          maxHeightPx={MAX_FIELD_HEIGHT_PX}
          maxLength={MAX_QUESTION_LENGTH}
          onChange={(event) => setDraft(event.target.value)}
          onPaste={warnOfCut}
          onKeyDown={sendsOnEnter ? sendOnEnter : undefined}
        />
        <button
          type="button"
          className="icon-button button--primary"
          aria-label={t('role_chat.send')}
          // Not `disabled`, which would drop the focus.
          aria-disabled={isBusy || (sendsOnEnter && !query)}
          onClick={send}
        >
          <SendIcon />
        </button>
      </div>
      {children}
    </div>
  );
}
