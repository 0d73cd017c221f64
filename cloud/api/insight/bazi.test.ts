/*
 * Checks the chart calculation through the API, from the posted birth data to the pillars, the
 * luck cycles and the refusals. The tests share one cloud and one account, and most vary a single
 * birth, 1990-05-15 14:30.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { BaziData } from '@/services/insight/model/baziData';
import type { TestAccount } from '../../controls/client';
import { type CloudFixture, openCloud } from '../../fixture';

let cloud: CloudFixture;
let account: TestAccount;

beforeAll(async () => {
  cloud = await openCloud();
  account = await cloud.world.createAccount();
});
afterAll(() => cloud.close());

const BIRTH = {
  birth_year: 1990,
  birth_month: 5,
  birth_day: 15,
  birth_hour: 14,
  birth_minute: 30,
  birth_calendar: 'solar',
  gender: 1,
};

const calculate = (changes: object = {}) =>
  cloud.world.callAs<{ bazi_data: BaziData }>(account, 'POST', '/api/bazi/calculate', {
    ...BIRTH,
    ...changes,
  });

it('computes pillars, stars, relations and luck cycles', async () => {
  const reply = await calculate();
  // China had daylight saving time in 1990.
  expect(reply).toMatchObject({ success: true, birth_timezone: 'Asia/Shanghai', birth_utc_offset: '+09:00' });
  // The day stem 庚 is the reference for the ten gods and for 星运: 辛 is metal like 庚 but of the
  // other polarity, hence 劫财. 自坐 starts from the month's own stem 辛 instead, hence 死 beside 长生.
  expect(reply.bazi_data).toMatchObject({
    八字: '庚午 辛巳 庚辰 癸未',
    生肖: '马',
    月柱: {
      天干: { 五行: '金', 阴阳: '阴', 十神: '劫财' },
      地支: { 五行: '火', 藏干: { 主气: { 天干: '丙', 十神: '七杀' } } },
      星运: '长生',
      自坐: '死',
      空亡: '申酉',
      纳音: '白蜡金',
    },
    神煞: { 时柱: ['天乙贵人'] },
    刑冲合会: { 年: { 地支合: [{ 柱: '时', 元素: '土' }], 会: [{ 柱: '月' }, { 柱: '时' }] } },
  });
  expect(reply.bazi_data.大运.大运).toHaveLength(10);
  // A man born in a yang year goes forwards from the month pillar, so 辛巳 is followed by 壬午.
  expect(reply.bazi_data.大运.大运[0]).toMatchObject({ 干支: '壬午', 开始年份: 1997, 结束: 2006 });
});

it("reads a lunar date, and turns a woman's luck cycles the other way", async () => {
  const { bazi_data } = await calculate({
    birth_calendar: 'lunar',
    birth_month: 4,
    birth_day: 21,
    gender: 0,
  });
  expect(bazi_data).toMatchObject({ 阳历: '1990-05-15 14:30', 性别: '女' });
  // The same month pillar 辛巳, one step backwards.
  expect(bazi_data.大运.大运[0]?.干支).toBe('庚辰');
});

it('gives the public profile the solar day of a lunar birthday', async () => {
  const birth = { birth_calendar: 'lunar', birth_month: 4, birth_day: 21 };
  // The shared account calculates the chart, and a new person's profile stores it.
  const { bazi_data } = await calculate(birth);
  const { account, client } = await cloud.person();
  await client
    .from('user_profiles')
    .update({ ...birth, bazi_data })
    .eq('id', account.profileId);
  const { data } = await cloud.client().from('public_profiles').select().eq('id', account.profileId);
  // The month and day come from the solar date, not from the stored lunar 4 and 21.
  expect(data).toMatchObject([{ zodiac_month: 5, zodiac_day: 15 }]);
});

it.each([
  { birth_month: 2, birth_day: 30 },
  { birth_calendar: 'lunar', birth_month: 4, birth_day: 30 },
  { birth_timezone: 'Mars/Olympus' },
])('refuses %o', (changes) => expect(calculate(changes)).rejects.toThrow('422'));
