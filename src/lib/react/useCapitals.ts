import { type FormEvent, useRef } from 'react';

/** React puts the caret at the end when it changes what was typed; here it stays. */
function writeCapitals(input: HTMLInputElement): void {
  const { value, selectionStart, selectionEnd } = input;
  if (value === value.toUpperCase()) return;
  input.value = value.toUpperCase();
  input.setSelectionRange(selectionStart, selectionEnd);
}

/** The attributes of a text field that writes capital letters; tell it of every change through their `onType`. */
export function useCapitals(onType: (text: string) => void) {
  // Keyboards that put words together type again whatever is changed before they are done.
  const isComposing = useRef(false);
  return {
    autoCapitalize: 'characters',
    autoComplete: 'off',
    spellCheck: false,
    onCompositionStart() {
      isComposing.current = true;
    },
    onCompositionEnd({ currentTarget: input }: FormEvent<HTMLInputElement>) {
      isComposing.current = false;
      writeCapitals(input);
      onType(input.value);
    },
    onInput({ currentTarget: input }: FormEvent<HTMLInputElement>) {
      if (!isComposing.current) writeCapitals(input);
    },
    onType: (text: string) => onType(isComposing.current ? text : text.toUpperCase()),
  };
}
