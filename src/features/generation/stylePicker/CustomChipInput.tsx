import { type KeyboardEvent, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLatest } from '@/lib/react/useLatest';
import { useKeptState } from '@/state/keptState';
import { CheckIcon, PlusIcon } from './icons';
import { MAX_CUSTOM_CHIP_LENGTH } from './selection';
import { watchChipInput } from './typedChips';
import './Chips.css';

export interface CustomChipInputProps {
  placeholder: string;
  /** Returns false to refuse the text, which then stays in the input. */
  onAdd: (text: string) => boolean;
  clearOnEscape?: boolean;
}

/** The last chip of a row. It opens an input below the row, in which the user adds a chip of their own. */
export function CustomChipInput({
  label,
  placeholder,
  onAdd,
  clearOnEscape = false,
}: CustomChipInputProps & { label: string }) {
  const { t } = useTranslation('common');
  const [isOpen, setOpen] = useState(false);
  const [text, setText, forgetText] = useKeptState(`chip:${placeholder}`, '');

  function submit(): void {
    if (!onAdd(text)) return;
    forgetText();
    setOpen(false);
  }

  const submitTyped = useLatest(() => {
    if (text.trim()) submit();
  });
  useEffect(() => (isOpen ? watchChipInput(() => submitTyped.current()) : undefined), [isOpen, submitTyped]);

  function onKeyDown({ key, nativeEvent }: KeyboardEvent): void {
    // While an input method is composing a word, it handles both keys.
    if (nativeEvent.isComposing) return;
    if (key === 'Enter') submit();
    if (key !== 'Escape') return;
    setOpen(false);
    if (clearOnEscape) forgetText();
  }

  return (
    <>
      <button
        type="button"
        className="style-chip style-chip--add"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <PlusIcon />
        {label}
      </button>
      {isOpen && (
        <div className="style-chip-input">
          <input
            // biome-ignore lint/a11y/noAutofocus: it appears at a tap, only to be typed into.
            autoFocus
            className="field"
            aria-label={placeholder}
            placeholder={placeholder}
            maxLength={MAX_CUSTOM_CHIP_LENGTH}
            enterKeyHint="done"
            value={text}
            onChange={(event) => setText(event.target.value)}
            onKeyDown={onKeyDown}
          />
          <button type="button" aria-label={t('btn.confirm')} onClick={submit}>
            <CheckIcon size={18} />
          </button>
        </div>
      )}
    </>
  );
}
