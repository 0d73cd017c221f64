/*
 * Checks the joining of two texts by a table of small cases, and then by a text of 4000 characters
 * that is joined again with its own result.
 */
import { expect, test } from 'vitest';
import { joinTexts } from './joinTexts';

// Each row has a name, the base, this device's text, the other's, and the result. In the first,
// the shared 周一。 is cut out and both rests are additions, so the other device's 周三。 comes before
// 周二。. Where the base is unknown, 我去了公园。 and 我去了海边。 share 3 characters of 5, too few for a common
// beginning, so both stay.
test.each([
  ['both added at the end', '周一。', '周一。周二。', '周一。周三。', '周一。周三。周二。'],
  ['in English', 'Monday.', 'Monday. Tuesday.', 'Monday.\n\nWednesday.', 'Monday.\n\nWednesday. Tuesday.'],
  ['at the beginning and the end', '周一。', '周日。周一。', '周一。周二。', '周日。周一。周二。'],
  ['one inserted, one deleted', '甲。乙。丙。', '甲。新。乙。丙。', '甲。乙。', '甲。新。乙。'],
  ['one deleted what the other wrote before', '甲。乙。', '甲。新。乙。', '甲。', '甲。新。'],
  [
    'one deleted what the other changed',
    '甲。我去了公园。',
    '甲。我去了公园和海边。',
    '甲。',
    '甲。我去了公园和海边。',
  ],
  [
    'a long line without breaks',
    '今天下雨',
    '今天下雨我没出门',
    '早上今天下雨但是很开心',
    '早上今天下雨但是很开心\n我没出门',
  ],
  [
    'words of one sentence',
    'I went to the park today',
    'I went to the pool today',
    'We went to the park today',
    'We went to the pool today',
  ],
  ['equal additions', '周一。', '周一。周二。周四。', '周一。周二。周三。', '周一。周二。周三。周四。'],
  [
    'different sentences that begin alike',
    '周一。',
    '周一。晚上吃了面。',
    '周一。晚上吃了饭。',
    '周一。晚上吃了饭。晚上吃了面。',
  ],
  ['both rewrote a sentence', '今天天气很好。', '昨天没有出门。', '今天很冷。', '今天很冷。昨天没有出门。'],
  ['emptied, unchanged here', '周一。', '周一。', '', ''],
  ['emptied, continued here', '周一。', '周一。周二。', '', '周二。'],
  ['unknown base', null, '周一。周二。', '周一。周三。', '周一。周三。周二。'],
  ['unknown base, older text here', null, '周一。', '周一。周二。', '周一。周二。'],
  ['unknown base, one line', null, '今天下雨我没出门', '今天下雨', '今天下雨我没出门'],
  [
    'unknown base, one line continued twice',
    null,
    '早上下雨了就没有出门一直在家里看书喝茶听音乐我没吃饭',
    '早上下雨了就没有出门一直在家里看书喝茶听音乐很开心',
    '早上下雨了就没有出门一直在家里看书喝茶听音乐很开心\n我没吃饭',
  ],
  [
    'unknown base, a sentence continued elsewhere',
    null,
    '周一。今天下雨。',
    '周一。今天下雨很冷。',
    '周一。今天下雨很冷。',
  ],
  [
    'unknown base, another end of a sentence',
    null,
    '我去了公园。',
    '我去了海边。',
    '我去了海边。我去了公园。',
  ],
  ['unknown base, nothing in common', null, '风很大', '雨停了', '雨停了\n风很大'],
])('%s', (_name, base, mine, theirs, joined) => {
  expect(joinTexts(base, mine, theirs)).toBe(joined);
});

test('joining again changes nothing, and long texts are joined quickly', () => {
  // 7919 and 9000 have no common factor, so the 4000 characters all differ and each passage has
  // just one place. Without punctuation the text is a single sentence, which must be joined by
  // words.
  const base = Array.from({ length: 4000 }, (_, index) =>
    String.fromCharCode(0x4e00 + ((index * 7919) % 9000)),
  ).join('');
  const [mine, theirs] = [`早${base}我的`, `${base.slice(0, 2000)}中${base.slice(2000)}别处`];
  const joined = joinTexts(base, mine, theirs);
  expect(joined).toBe(`早${base.slice(0, 2000)}中${base.slice(2000)}别处\n我的`);
  // Each device may join the result with its own older text as the base; neither may add anything
  // twice.
  expect(joinTexts(theirs, joined, theirs)).toBe(joined);
  expect(joinTexts(mine, mine, joined)).toBe(joined);
});
