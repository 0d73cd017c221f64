/*
 * Checks how an unsent edit is joined with each text that the server may hold by then.
 */
import { expect, test } from 'vitest';
import { withServerText } from './memoText';

/** The device has sent one edit without an answer, and has been edited again. */
const UNSENT = { text: '周一。晚归。', textUnsent: true, serverTexts: ['周一。', '周一。早起。'] };

// In the third row the sent 周一。早起。 is the base, so 晚归。 replaces 早起。 and 下雨。 stays. In the fourth
// it is 周一。.
test.each([
  ['nothing has arrived', '周一。', '周一。晚归。'],
  ['the first edit has arrived', '周一。早起。', '周一。晚归。'],
  ['another device has continued the first edit', '周一。早起。下雨。', '周一。晚归。下雨。'],
  ['another device has edited the text before both', '周一。早睡。', '周一。早睡。晚归。'],
  ['all has arrived', '周一。晚归。', '周一。晚归。'],
])('%s', (_name, serverText, text) => {
  const joined = withServerText(UNSENT, serverText);
  expect(joined).toMatchObject({ text, textUnsent: text !== serverText });
  expect(Boolean(joined.isTextJoined)).toBe(text !== UNSENT.text);
});
