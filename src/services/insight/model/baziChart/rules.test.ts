import { expect, it } from 'vitest';
import { relationCards } from './relations';
import { luckCycles, normalizeHiddenStems, tagClass } from './rules';

it.each([
  [{ 合: [{ 柱: '日', 知识点: '庚乙合金', 元素: '金' }] }, ['天干合：与日柱 庚乙合金 → 金']],
  [{ 刑: '与时柱 午午相刑', 害: null }, ['地支刑：与时柱 午午相刑', '地支害：—']],
  [{ 冲: { 知识点: '甲庚：相冲' } }, ['天干冲：甲庚：相冲']],
  [
    { 地支: { 半合: [{ 元素: '水' }, '申子'], 破: null, 拱: { 拱: '辰' } } },
    ['地支半合：水 → 水', '地支半合：申子', '拱：辰'],
  ],
  [{ 柱名: '乙酉', 干支: '乙酉' }, ['暂无明显刑冲合会信息：—']],
])('lists the relations of %j', (entry, lines) => {
  const [card] = relationCards({ 刑冲合会: { 年: entry } });
  expect(card!.lines.map(({ label, detail }) => label + detail)).toEqual(lines);
});

it('titles a card by the chart, else by its own entry', () => {
  const cards = relationCards({
    年柱: { 天干: { 天干: '庚' } },
    刑冲合会: { 年: { 柱名: '甲子' }, 时: null, 日: { 柱名: '乙酉' } },
  });
  expect(cards.map(({ title }) => title)).toEqual(['年柱 · 庚', '日柱 · 乙酉', '时柱 · --']);
  expect(relationCards({ 刑冲合会: ['年'] })).toEqual([]);
});

it('marks a luck cycle in its first and last year, and none without years', () => {
  const chart = { 大运: { 大运: [{ 开始年份: 2025, 结束: 2034 }, null] } };
  const marked = (year: number) => luckCycles(chart, year).filter(({ isCurrent }) => isCurrent).length;
  expect([2024, 2025, 2034, 2035].map(marked)).toEqual([0, 1, 1, 0]);
  expect(luckCycles(chart, 2025)[1]).toMatchObject({ stem: '-', branch: '-', tenGods: '—', ages: '--~--岁' });
});

it('orders hidden stems by strength, and lets a good star outweigh a bad one', () => {
  expect(normalizeHiddenStems({ 余气: { 天干: '癸' }, 主气: { 天干: '戊', 十神: '偏印' } })).toEqual([
    { gan: '戊', shishen: '偏印' },
    { gan: '癸', shishen: '—' },
  ]);
  expect(['月德合', '勾绞煞', '桃花', '贵人煞'].map(tagClass)).toEqual(['good', 'bad', '', 'good']);
});
