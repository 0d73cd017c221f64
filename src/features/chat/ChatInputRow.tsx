import type { ReactNode } from 'react';
import { GrowingTextArea } from '@/components/controls/GrowingTextArea';
import './ChatInputRow.css';

interface ChatInputRowProps {
  draft: string;
  placeholder: string;
  maxHeightPx: number;
  disabled?: boolean;
  /** When false, the button is disabled even if there is a draft. */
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
        disabled={!canSend || !draft.trim()}
        onClick={onSend}
        // Keeps a tap from moving the focus out of the field, which would close the keyboard.
        onMouseDown={(event) => event.preventDefault()}
      >
        {sendIcon ?? sendLabel}
      </button>
    </div>
  );
}
