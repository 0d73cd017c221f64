const FULL_WIDTH_MARKS: Record<string, string> = {
  '.': '。',
  ',': '，',
  '!': '！',
  '?': '？',
  ';': '；',
  ':': '：',
};

/** Inside numbers, times, versions and web addresses, marks stay as they are. */
const isInsideWord = (text: string, at: number): boolean => /^[\w/].[\w/]$/.test(text.slice(at - 1, at + 2));

const isListNumber = (line: string, at: number): boolean => /^\s*\d+\.$/.test(line.slice(0, at + 1));

const isLatin = (line: string): boolean => /\p{Script=Latin}/u.test(line) && !/\p{Script=Han}/u.test(line);

const withFullWidthMarks = (line: string): string =>
  isLatin(line)
    ? line
    : line.replace(/[.,!?;:]/g, (mark, at) =>
        isInsideWord(line, at) || isListNumber(line, at) ? mark : FULL_WIDTH_MARKS[mark]!,
      );

/** Normalises spacing and punctuation, and ends Chinese lines with a full stop. The words aren't changed. */
export const tidyDiaryText = (text: string): string =>
  text
    .trim()
    .replace(/[ \u3000]+/g, ' ')
    .replace(/\n{3,}/g, '\n\n')
    .replace(/.+/g, withFullWidthMarks)
    .replace(/([。，！？；：、])[。，！？；：、]+/g, '$1')
    .replace(/[\u4e00-\u9fff](?=[\r\n]|$)/g, '$&。');
