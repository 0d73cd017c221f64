/*
 * Builds the whole BaZi chart from a solar time. The library gives the four pillars, each a stem
 * and a branch, and computeChart describes them one by one, then adds the stars, the relations
 * between pillars and the luck cycles. The stem of the day pillar, the day master, is the
 * reference for the ten gods throughout.
 */
import { type EightChar, LunarUtil, type Solar } from 'lunar-typescript';
import {
  type BaziData,
  type BaziPillar,
  type LuckCycle,
  PILLAR_NAMES,
  type PillarName,
} from '@/services/insight/model/baziData';
import { relationsOf } from './relations';
import { shenshaOf } from './shensha';

/**
 * The order carries meaning here and in the branches: the index gives the polarity, and lifeStage
 * counts steps with it.
 */
const STEMS = '甲乙丙丁戊己庚辛壬癸';
const BRANCHES = '子丑寅卯辰巳午未申酉戌亥';
/**
 * Matches the library's order of a branch's hidden stems, main one first. A branch with a single
 * hidden stem gets only 主气.
 */
const HIDDEN_STEM_RANKS = ['主气', '中气', '余气'];
const LIFE_STAGES = ['长生', '沐浴', '冠带', '临官', '帝旺', '衰', '病', '死', '墓', '绝', '胎', '养'];
/** For each stem, the branch of its first life stage. */
const BIRTH_BRANCHES = '亥午寅酉寅酉巳子申卯';
const LUCK_CYCLE_COUNT = 10;

/**
 * Even positions are yang: 庚 is at 6, so yang, and 辛 at 7 is yin.
 */
const polarity = (cycle: string, character: string): string =>
  cycle.indexOf(character) % 2 === 0 ? '阳' : '阴';
const tenGod = (dayMaster: string, stem: string): string => LunarUtil.SHI_SHEN[dayMaster + stem]!;
const hiddenStems = (branch: string): string[] => LunarUtil.ZHI_HIDE_GAN[branch]!;

/** Yang stems go through the branches forwards, yin stems backwards. */
function lifeStage(stem: string, branch: string): string {
  const steps = BRANCHES.indexOf(branch) - BRANCHES.indexOf(BIRTH_BRANCHES.charAt(STEMS.indexOf(stem)));
  // The steps lie between -11 and 11, and at() counts negative ones from the end, which closes the
  // circle of twelve. For 辛 at 巳, the start is 子, so 5 - 0 = 5 steps; 辛 is yin, and at(-5) gives
  // 死.
  return LIFE_STAGES.at(polarity(STEMS, stem) === '阳' ? steps : -steps)!;
}

/**
 * 星运 and 自坐 look up the same branch, the first from the day master and the second from the
 * pillar's own stem.
 */
function describePillar(pillar: string, dayMaster: string): BaziPillar {
  const [stem, branch] = [pillar.charAt(0), pillar.charAt(1)];
  const hidden = hiddenStems(branch).map((天干, rank) => [
    HIDDEN_STEM_RANKS[rank],
    { 天干, 十神: tenGod(dayMaster, 天干) },
  ]);
  return {
    天干: {
      天干: stem,
      五行: LunarUtil.WU_XING_GAN[stem]!,
      阴阳: polarity(STEMS, stem),
      十神: tenGod(dayMaster, stem),
    },
    地支: {
      地支: branch,
      五行: LunarUtil.WU_XING_ZHI[branch]!,
      阴阳: polarity(BRANCHES, branch),
      藏干: Object.fromEntries(hidden),
    },
    星运: lifeStage(dayMaster, branch),
    自坐: lifeStage(stem, branch),
    空亡: LunarUtil.getXunKong(pillar),
    纳音: LunarUtil.NAYIN[pillar]!,
  };
}

function luckCycles(chart: EightChar, gender: number): LuckCycle[] {
  const dayMaster = chart.getDayGan();
  // The first entry is the time before the first luck cycle and has no pillar, so one more is
  // requested and then dropped.
  const [_childhood, ...cycles] = chart.getYun(gender).getDaYun(LUCK_CYCLE_COUNT + 1);
  return cycles.map((cycle) => ({
    干支: cycle.getGanZhi(),
    天干十神: tenGod(dayMaster, cycle.getGanZhi().charAt(0)),
    地支十神: hiddenStems(cycle.getGanZhi().charAt(1)).map((stem) => tenGod(dayMaster, stem)),
    开始年龄: cycle.getStartAge(),
    结束年龄: cycle.getEndAge(),
    开始年份: cycle.getStartYear(),
    结束: cycle.getEndYear(),
  }));
}

export function computeChart(time: Solar, gender: number): BaziData {
  const lunar = time.getLunar();
  const chart = lunar.getEightChar();
  const dayMaster = chart.getDayGan();
  // 八字 joins these values in the order of the keys: year, month, day, hour.
  const pillars = {
    年柱: chart.getYear(),
    月柱: chart.getMonth(),
    日柱: chart.getDay(),
    时柱: chart.getTime(),
  };
  const byPillar = <Value>(valueAt: (name: PillarName) => Value) =>
    Object.fromEntries(PILLAR_NAMES.map((name) => [name, valueAt(name)])) as Record<PillarName, Value>;

  return {
    ...byPillar((name) => describePillar(pillars[name], dayMaster)),
    日主: dayMaster,
    八字: Object.values(pillars).join(' '),
    生肖: lunar.getYearShengXiaoExact(),
    农历: `${lunar.getYearInGanZhi()}年${lunar.getMonthInChinese()}月${lunar.getDayInChinese()}${lunar.getTimeZhi()}时`,
    阳历: time.toYmdHms().replace(/:00$/, ''),
    性别: gender === 1 ? '男' : '女',
    胎元: chart.getTaiYuan(),
    胎息: chart.getTaiXi(),
    命宫: chart.getMingGong(),
    身宫: chart.getShenGong(),
    神煞: byPillar((name) => shenshaOf(name, pillars)),
    刑冲合会: Object.fromEntries(
      PILLAR_NAMES.map((name) => [name.charAt(0), { 柱名: pillars[name], ...relationsOf(name, pillars) }]),
    ),
    大运: { 大运: luckCycles(chart, gender) },
  };
}
