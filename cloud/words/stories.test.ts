import { expect, it } from 'vitest';
import { tellStory } from './stories';

it.each([
  ['zh-CN', '一只猫在屋顶等主人，镜头慢一点', /猫咪|天台/, '一只猫在屋顶等主人'],
  ['zh-TW', '一隻貓在屋頂等主人', /貓咪|天台/, '一隻貓在屋頂等主人'],
  ['en', '一只猫在屋顶等主人', /Cat|Rooftop/, 'The cat'],
  ['en', 'a cat waits on the roof', /Cat|Rooftop/, 'A cat waits on the roof'],
] as const)('tells in %s three different stories about "%s"', (language, brief, subject, firstPlace) => {
  const stories = [0, 1, 2].map((index) => tellStory([brief, 'Song', ''], language, index, index));
  expect(new Set(stories.map(({ title }) => title)).size).toBe(3);
  for (const { title } of stories) expect(title).toMatch(subject);
  expect(stories[0]!.places[0]!.title).toBe(firstPlace);
});
