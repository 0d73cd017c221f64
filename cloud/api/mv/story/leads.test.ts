import { expect, it } from 'vitest';
import { describeLeads, lookSheetSeed } from './leads';

it.each([
  ['一只橘色的流浪猫在雨夜里找回家的路', 'cat-xginger', 'person'],
  ['兩個女孩在海邊騎單車', 'person-xwoman-xyoung', 'person-xwoman-xyoung'],
  ['一位老漁夫和他的孫子', 'person-xman-xold', 'person-xman-xchild'],
  ['A wolf and a little girl become friends', 'wolf', 'person-xwoman-xchild'],
  ['A retired boxer dances alone', 'person-xold', 'person'],
  ['一對老夫妻回到他們第一次約會的咖啡館', 'person-xman-xold', 'person-xwoman-xold'],
  ['流浪猫在找它的主人，主角是一只黑猫', 'cat-xblack', 'person'],
  ['雨夜的城市里，两个人重逢', 'person', 'person'],
])('tells of those whom the brief "%s" names, in each script', (brief, first, second) => {
  for (const storyIndex of [0, 1, 2]) {
    const language = /^[A-Z]/.test(brief) ? 'en' : 'zh-CN';
    const [lead, other] = describeLeads(brief, language, 2, storyIndex).map((text) =>
      lookSheetSeed(text, '1'),
    );
    expect(lead).toMatch(new RegExp(`\\b${first}-`));
    expect(other).toMatch(new RegExp(`\\b${second}-`));
  }
});
