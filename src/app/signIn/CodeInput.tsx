import { type ClipboardEvent, type KeyboardEvent, useEffect, useRef } from 'react';
import { type CodeBoxes, type CodeEdit, isComplete, pasteIntoBoxes, typeIntoBox } from './codeBoxes';
import './CodeInput.css';

interface CodeInputProps {
  boxes: CodeBoxes;
  /** Changes when a new code is expected, which is typed from the first box. */
  round: number;
  labelledBy: string;
  onChange: (boxes: CodeBoxes) => void;
}

/** Input for the digits of a mailed code, with a box for each. */
export function CodeInput({ boxes, round, labelledBy, onChange }: CodeInputProps) {
  const row = useRef<HTMLFieldSetElement>(null);
  const focusBox = (index: number) => row.current?.querySelectorAll('input')[index]?.focus();

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new code starts in the first box.
  useEffect(() => focusBox(0), [round]);

  function take(edit: CodeEdit | null) {
    if (!edit) return;
    onChange(edit.boxes);
    focusBox(edit.focus);
  }

  function paste(event: ClipboardEvent) {
    event.preventDefault();
    take(pasteIntoBoxes(event.clipboardData.getData('text')));
  }

  function onKeyDown(event: KeyboardEvent, index: number) {
    // If the code is wrong, the next one is typed over it from the start.
    if (event.key === 'Enter' && isComplete(boxes)) return focusBox(0);
    if (event.key !== 'Backspace' || boxes[index] || index === 0) return;
    event.preventDefault();
    focusBox(index - 1);
  }

  return (
    <fieldset ref={row} className="code-input" aria-labelledby={labelledBy} onPaste={paste}>
      {boxes.map((digit, index) => (
        <input
          key={index}
          className="field"
          inputMode="numeric"
          autoComplete="off"
          aria-label={`${index + 1} / ${boxes.length}`}
          value={digit}
          onInput={(event) => take(typeIntoBox(boxes, index, event.currentTarget.value))}
          onKeyDown={(event) => onKeyDown(event, index)}
          onFocus={(event) => event.currentTarget.select()}
        />
      ))}
    </fieldset>
  );
}
