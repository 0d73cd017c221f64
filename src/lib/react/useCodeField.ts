import { type FormEvent, useRef } from 'react';

/** People paste a code with the words around it, such as "邀请码：ABCD 2345。". */
const codeIn = (text: string, maxLength: number): string =>
  (
    text
      .toUpperCase()
      .match(/[A-Z\d][A-Z\d_\s-]*/g)
      ?.at(-1) ?? ''
  )
    .replace(/\s/g, '')
    .slice(0, maxLength);

/** React moves the caret to the end when it changes the typed text, so the caret is restored. */
function writeCode(input: HTMLInputElement, maxLength: number): void {
  const { value, selectionStart, selectionEnd } = input;
  const code = codeIn(value, maxLength);
  if (value === code) return;
  input.value = code;
  input.setSelectionRange(selectionStart, selectionEnd);
}

/**
 * Attributes for the field of a code of capitals and digits. `onType` gets the code after changes. The field itself must
 * not limit the length: that would cut pasted texts before their code.
 */
export function useCodeField(maxLength: number, onType: (code: string) => void) {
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
      writeCode(input, maxLength);
      onType(input.value);
    },
    onInput({ currentTarget: input }: FormEvent<HTMLInputElement>) {
      if (!isComposing.current) writeCode(input, maxLength);
    },
    onType,
  };
}
