import { expect, it } from 'vitest';
import { editedReference } from './edits';

it.each([
  ['把图1改成水彩绘本风格', 0],
  ['把 @图2 改成夜晚', 1],
  ['@图1 變成黑白', 0],
  ['将这张照片转为油画', 0],
  ['把图1里的天空换成黄昏', 0],
  ['用水彩重画图2', 1],
  ['Turn @图2 into watercolour', 1],
  ['Make the photo look like an oil painting', 0],
  ['参考图1的风格，画一只猫', -1],
  ['用@图1里的人物，站在海边', -1],
  ['把猫画成图1的风格', -1],
  ['以图1的风格画成一座城堡', -1],
  ['雨夜变成清晨', -1],
  ["A cat in the photo's style", -1],
  ['Make a picture of a cat', -1],
])('finds the image that "%s" asks to change: %i', (prompt, index) => {
  expect(editedReference(prompt, 2)).toBe(index);
});
