import { type FormEvent, useRef } from 'react';

/**
 * People paste a code with the words around it, such as "邀请码：ABCD 2345。". What fits into the field is one code, though:
 * a full stop typed in its middle must not cost the letters before it.
 */
function codeIn(text: string, maxLength: number): string {
  const runs = text.toUpperCase().match(/[A-Z\d][A-Z\d_\s-]*/g) ?? [];
  const codes = runs.map((run) => run.replace(/\s/g, ''));
  const whole = codes.join('');
  return whole.length <= maxLength ? whole : codes.at(-1)!.slice(0, maxLength);
}

/** React moves the caret to the end when it changes the typed text, so the caret is restored. */
function writeCode(input: HTMLInputElement, maxLength: number): void {
  const { value, selectionStart } = input;
  const code = codeIn(value, maxLength);
  if (value === code) return;
  const caret = codeIn(value.slice(0, selectionStart!), maxLength).length;
  input.value = code;
  input.setSelectionRange(caret, caret);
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
