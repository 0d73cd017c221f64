import { type FormEvent, useRef } from 'react';

/** React moves the caret to the end when it changes the typed text, so the caret is restored. */
function writeCapitals(input: HTMLInputElement): void {
  const { value, selectionStart, selectionEnd } = input;
  if (value === value.toUpperCase()) return;
  input.value = value.toUpperCase();
  input.setSelectionRange(selectionStart, selectionEnd);
}

/** Attributes for a text field that converts its text to capitals. `onType` gets the text after changes. */
export function useCapitals(onType: (text: string) => void) {
  // Changing the text while an input method composes a word would make the method insert the word again.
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
