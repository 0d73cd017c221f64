/** The six boxes of a mailed code. Each edit returns the new boxes and the box that gets the focus. */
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

/** A box keeps the last digit that was typed into it. Returns null for anything but digits. */
export function typeIntoBox(boxes: CodeBoxes, index: number, text: string): CodeEdit | null {
  if (!/^\d*$/.test(text)) return null;
  // Keyboards that suggest the copied code insert it as if it were typed.
  if (text.length > 2) return pasteIntoBoxes(text);
  // With the caret before the old digit, the new one comes first.
  const digit = text.length === 2 && text[1] === boxes[index] ? text[0]! : text.slice(-1);
  return {
    boxes: boxes.map((before, box) => (box === index ? digit : before)),
    focus: digit ? Math.min(index + 1, lastBox) : index,
  };
}

/** Users may copy the text around the code too, so everything but the digits is dropped. */
export function pasteIntoBoxes(text: string): CodeEdit | null {
  const digits = text.replace(/\D/g, '').slice(0, CODE_LENGTH);
  if (!digits) return null;
  return {
    boxes: emptyBoxes.map((_, index) => digits[index] ?? ''),
    focus: Math.min(digits.length, lastBox),
  };
}
