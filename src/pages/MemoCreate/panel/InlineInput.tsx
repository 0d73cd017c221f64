import { type ComponentProps, type KeyboardEvent, useRef } from 'react';
import './InlineInput.css';

interface InlineInputProps extends ComponentProps<'input'> {
  /** Called once: with the text at Enter or on leaving the field, with null at Escape. */
  onDone(text: string | null): void;
}

/** An input that replaces a button until the user is done. */
export function InlineInput({ onDone, ...props }: InlineInputProps) {
  // Removing the field blurs it, which must not count as a second answer.
  const isDone = useRef(false);

  function finish(text: string | null): void {
    if (isDone.current) return;
    isDone.current = true;
    onDone(text);
  }

  function onKeyDown(event: KeyboardEvent<HTMLInputElement>): void {
    if (event.nativeEvent.isComposing) return;
    if (event.key === 'Enter') finish(event.currentTarget.value);
    if (event.key !== 'Escape') return;
    // Keeps the surrounding panel open.
    event.preventDefault();
    finish(null);
  }

  return (
    <input
      className="memo-inline-input"
      // biome-ignore lint/a11y/noAutofocus: it appears at a tap, only to be typed into.
      autoFocus
      onKeyDown={onKeyDown}
      onBlur={(event) => finish(event.target.value)}
      {...props}
    />
  );
}
