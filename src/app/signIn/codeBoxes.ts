/** The six boxes of a mailed code. Each change gives the new boxes and the box that takes the focus. */
const CODE_LENGTH = 6;

export type CodeBoxes = readonly string[];

export interface CodeEdit {
  boxes: CodeBoxes;
  focus: number;
}

export const emptyBoxes: CodeBoxes = Array(CODE_LENGTH).fill('');
const lastBox = CODE_LENGTH - 1;

export const codeOf = (boxes: CodeBoxes): string => boxes.join('');
export const isComplete = (boxes: CodeBoxes): boolean => codeOf(boxes).length === CODE_LENGTH;

/** A box keeps the last digit typed into it; null when something else was typed. */
export function typeIntoBox(boxes: CodeBoxes, index: number, text: string): CodeEdit | null {
  if (!/^\d*$/.test(text)) return null;
  // Keyboards that offer the copied code insert it as if it were typed.
  if (text.length > 2) return pasteIntoBoxes(text);
  // The new digit stands before the old one when the caret did.
  const digit = text.length === 2 && text[1] === boxes[index] ? text[0]! : text.slice(-1);
  return {
    boxes: boxes.map((before, box) => (box === index ? digit : before)),
    focus: digit ? Math.min(index + 1, lastBox) : index,
  };
}

/** Mails are copied with the text around the code, so whatever isn't a digit falls away. */
export function pasteIntoBoxes(text: string): CodeEdit | null {
  const digits = text.replace(/\D/g, '').slice(0, CODE_LENGTH);
  if (!digits) return null;
  return {
    boxes: emptyBoxes.map((_, index) => digits[index] ?? ''),
    focus: Math.min(digits.length, lastBox),
  };
}
