import type { ReactNode } from 'react';
import { GrowingTextArea } from '@/components/controls/GrowingTextArea';
import './ChatInputRow.css';

interface ChatInputRowProps {
  draft: string;
  placeholder: string;
  maxHeightPx: number;
  disabled?: boolean;
  /** When false, the button has no effect even if there is a draft. */
  canSend: boolean;
  sendLabel: string;
  /** Shown on the button in place of its label. */
  sendIcon?: ReactNode;
  lead?: ReactNode;
  onChange: (draft: string) => void;
  onSend: () => void;
}

export function ChatInputRow({
  draft,
  placeholder,
  maxHeightPx,
  disabled,
  canSend,
  sendLabel,
  sendIcon,
  lead,
  onChange,
  onSend,
}: ChatInputRowProps) {
  const isReady = canSend && draft.trim() !== '';
  return (
    <div className="thread-input" data-bottom-bar>
      {lead}
      <GrowingTextArea
        className="field thread-input-field"
        dir="auto"
        value={draft}
        placeholder={placeholder}
        aria-label={placeholder}
        maxHeightPx={maxHeightPx}
        disabled={disabled}
        onChange={(event) => onChange(event.target.value)}
      />
      <button
        type="button"
        className="button button--primary thread-input-send"
        aria-label={sendLabel}
        // Not `disabled`: the second tap of a double tap has to be heard, too.
        aria-disabled={!isReady}
        onClick={isReady ? onSend : undefined}
        // Keeps a tap from moving the focus out of the field, which would close the keyboard.
        onMouseDown={(event) => event.preventDefault()}
      >
        {sendIcon ?? sendLabel}
      </button>
    </div>
  );
}
