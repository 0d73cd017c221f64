import { expect, it } from 'vitest';
import {
  appendPromptMention,
  extractPromptReferenceIndexes,
  findPromptMentionRange,
  remapPromptReferenceMentions,
} from './mentions';

it.each([
  ['猫 @', 3, { start: 2, end: 3 }],
  ['@图12 猫', 3, { start: 0, end: 3 }],
  ['@图1 猫', 4, null],
  ['@猫', 2, null],
  ['@', -1, null],
])('finds the open mention of "%s" at %i', (text, caret, range) => {
  expect(findPromptMentionRange(text, caret)).toEqual(range);
});

it('drops the mentions of a removed or unknown reference and renumbers the later ones', () => {
  expect(remapPromptReferenceMentions('a @图1 @图2 @图3 @图7 @图0', 1, 3)).toBe('a @图1  @图2  ');
});

it('lists each valid mention once, in order', () => {
  expect(extractPromptReferenceIndexes('@图3 @图1 @图3 @图4 @图0', 3)).toEqual([2, 0]);
});

it.each([
  ['cat  ', 'cat @图1'],
  ['', '@图1'],
])('appends a mention to "%s"', (text, expected) => {
  expect(appendPromptMention(text, '@图1')).toBe(expected);
});
