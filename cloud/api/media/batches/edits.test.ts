import { expect, it } from 'vitest';
import { writeMotif } from '../../../media/painting/motif';
import { changesOf, usesOfReferences } from './edits';

it.each([
  ['把图1改成水彩绘本风格', { edited: 0 }],
  ['把 @图2 改成夜晚', { edited: 1 }],
  ['把@图2改成夜晚', { edited: 1 }],
  ['@图1 變成黑白', { edited: 0 }],
  ['将这张照片转为油画', { edited: 0 }],
  ['把图1里的天空换成黄昏', { edited: 0 }],
  ['把图1里的兔子去掉', { edited: 0 }],
  ['用水彩重画图2', { edited: 1 }],
  ['Turn @图2 into watercolour', { edited: 1 }],
  ['Make the photo look like an oil painting', { edited: 0 }],
  ['Remove the dog from @图2', { edited: 1 }],
  ['把@图1的背景换成@图2', { edited: 0, place: 1 }],
  ['把图1改成@图2 的色调', { edited: 0, style: 1 }],
  ['保持图1不变，加一只猫', { edited: 0 }],
  ['不要改变图1的颜色，只加一只鸟', { edited: 0 }],
  ['用图2做背景，画一个女孩', { place: 1 }],
  ['A girl with @图2 as the background', { place: 1 }],
  ['参考图1的风格，画一只猫', { style: 0 }],
  ['把猫画成图1的风格', { style: 0 }],
  ['以图1的风格画成一座城堡', { style: 0 }],
  ['用@图1里的人物，站在海边', { leads: [0], shown: ['person'] }],
  ['@图1 和 @图2 在海边合影', { leads: [0, 1] }],
  ['让 @图1 里的猫坐在 @图2 的海边', { leads: [0], shown: ['cat'], place: 1 }],
  ['The dog from @图2 on the beach of @图1', { leads: [1], shown: ['dog'], place: 0 }],
  ['把照片里的女孩放到海边', { leads: [0], shown: ['person'] }],
  ['雨夜变成清晨', {}],
  ['把背景换成@图2', { edited: 0, place: 1 }],
  ['Change the background of @图1 to @图2', { edited: 0, place: 1 }],
  ['@图1 change the background to a snowy mountain', { edited: 0 }],
  ['Make it night in @图2', { edited: 1 }],
  ['把图2裡的女孩移到圖1', { leads: [1], shown: ['person'], place: 0 }],
  ["A cat in the photo's style", { style: 0 }],
  ['Make a picture of a cat', {}],
  ['把两张照片合成一张', { leads: [0, 1] }],
  ['让他们在海边跳舞', { leads: [0, 1] }],
  ['@图1 的女孩骑着自行车', { leads: [0], shown: ['person'] }],
])('finds what "%s" wants of the reference images', (prompt, uses) => {
  expect(usesOfReferences(prompt, 2)).toEqual({ leads: [], shown: [], ...uses });
});

it.each([
  ['把背景换成雪山', 0],
  ['去掉兔子', 0],
  ['Make it snow', 0],
  ['转身的女孩', undefined],
  ['给我画一个转圈的女孩', undefined],
  ['让一只猫变成宇航员', undefined],
  ['一只白猫在雪地里', undefined],
  ['让画面更温暖', 0],
  ['Make the sky darker', 0],
  ['More people', 0],
  ['画一只更可爱的猫', undefined],
  ['给她戴上一顶红帽子', 0],
  ['在草地上加一只小狗', 0],
  ['水彩风格', 0],
  ['A painting of this girl in a forest', 0],
  ['一个女孩，给她戴上帽子', undefined],
])('takes "%s" for a change of the only reference image: %s', (prompt, edited) => {
  expect(usesOfReferences(prompt, 1).edited).toBe(edited);
});

it.each([
  ['把图1里的兔子去掉', 'plain'],
  ['把图1里的天空换成星空', 'night-plain'],
  ['Make it snow', 'snow-plain'],
  ['把图1里的猫换成一只白色的狗', 'dog-xwhite-plain'],
  ['把图1的背景换成雪山', 'summit-snow-plain'],
  ['把图1里夜晚的街道改成白天，加两只猫', 'cat-x2-day-plain'],
  ['把图1改成宫崎骏风格，下雪', 'snow'],
  ['用水彩重画图2', 'watercolour'],
  ['Add a cat to the photo', 'cat-plain'],
  ['Make this photo snowy', 'snow-plain'],
  ['不要改变图1的颜色，只加一只鸟', 'bird-plain'],
  ['Add a boat to this photo', 'boat-plain'],
  ['Add a woman with a cup to this photo', 'person-xwoman-mug-xserved-plain'],
  ['Add a dog on the beach', 'dog-plain'],
  ['让画面更温暖', 'autumn-plain'],
  ['Make the photo brighter', 'cream-plain'],
  ['把天空變暗', 'night-plain'],
  ['让照片更有质感，夜晚的感觉', 'night-plain'],
  ['Let her hold a red umbrella', 'parasol-xred-plain'],
])('changes in "%s" only what it says: %s', (prompt, words) => {
  expect(writeMotif(changesOf(prompt)).join('-')).toBe(words);
});
