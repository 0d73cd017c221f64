const FULL_WIDTH_MARKS: Record<string, string> = {
  '.': '。',
  ',': '，',
  '!': '！',
  '?': '？',
  ';': '；',
  ':': '：',
};

/** Normalises spacing and punctuation, and ends Chinese lines with a full stop. The words aren't changed. */
export const tidyDiaryText = (text: string): string =>
  text
    .trim()
    .replace(/[ \u3000]+/g, ' ')
    .replace(/\n{3,}/g, '\n\n')
    .replace(/[.,!?;:]/g, (mark) => FULL_WIDTH_MARKS[mark]!)
    .replace(/([。，！？；：、])[。，！？；：、]+/g, '$1')
    .replace(/[\u4e00-\u9fff](?=[\r\n]|$)/g, '$&。');
