/*
 * Looks up the symbolic stars of a pillar in rule tables. Each table is read with its own
 * reference: the day stem, the month branch, the year branch, or the branches of both year and
 * day. A star applies if one of its rules names the reference and the pillar holds a target
 * character.
 */
import type { PillarName } from '@/services/insight/model/baziData';

/**
 * For each star, rules of the form "<reference characters>:<characters of the pillars that get the star>".
 */
type StarRules = Record<string, string>;

const BY_DAY_STEM: StarRules = {
  天乙贵人: '甲戊庚:丑未 乙己:子申 丙丁:亥酉 壬癸:卯巳 辛:午寅',
  太极贵人: '甲乙:子午 丙丁:卯酉 戊己:辰戌丑未 庚辛:寅亥 壬癸:巳申',
  文昌贵人: '甲:巳 乙:午 丙戊:申 丁己:酉 庚:亥 辛:子 壬:寅 癸:卯',
  禄神: '甲:寅 乙:卯 丙戊:巳 丁己:午 庚:申 辛:酉 壬:亥 癸:子',
  羊刃: '甲:卯 丙戊:午 庚:酉 壬:子',
  金舆: '甲:辰 乙:巳 丙戊:未 丁己:申 庚:戌 辛:亥 壬:丑 癸:寅',
};

/**
 * The targets here can be stems or branches, such as 丁 for 寅 and 申 for 卯, so a rule is matched
 * against both characters of a pillar.
 */
const BY_MONTH_BRANCH: StarRules = {
  天德贵人: '寅:丁 卯:申 辰:壬 巳:辛 午:亥 未:甲 申:癸 酉:寅 戌:丙 亥:乙 子:巳 丑:庚',
  月德贵人: '寅午戌:丙 申子辰:壬 亥卯未:甲 巳酉丑:庚',
};

const BY_YEAR_BRANCH: StarRules = {
  红鸾: '子:卯 丑:寅 寅:丑 卯:子 辰:亥 巳:戌 午:酉 未:申 申:未 酉:午 戌:巳 亥:辰',
  孤辰: '亥子丑:寅 寅卯辰:巳 巳午未:申 申酉戌:亥',
  寡宿: '亥子丑:戌 寅卯辰:丑 巳午未:辰 申酉戌:未',
};

const BY_YEAR_OR_DAY_BRANCH: StarRules = {
  桃花: '申子辰:酉 寅午戌:卯 巳酉丑:午 亥卯未:子',
  驿马: '申子辰:寅 寅午戌:申 巳酉丑:亥 亥卯未:巳',
  华盖: '申子辰:辰 寅午戌:戌 巳酉丑:丑 亥卯未:未',
  将星: '申子辰:子 寅午戌:午 巳酉丑:酉 亥卯未:卯',
  劫煞: '申子辰:巳 寅午戌:亥 巳酉丑:寅 亥卯未:申',
  灾煞: '申子辰:午 寅午戌:子 巳酉丑:卯 亥卯未:酉',
  亡神: '申子辰:亥 寅午戌:巳 巳酉丑:申 亥卯未:寅',
};

/**
 * With the day stem 庚 and the pillar 癸未, the rule "甲戊庚:丑未" gives 天乙贵人.
 */
function starsOf(table: StarRules, reference: string, pillar: string): string[] {
  const applies = (rule: string): boolean => {
    const [references = '', targets = ''] = rule.split(':');
    return references.includes(reference) && [...pillar].some((character) => targets.includes(character));
  };
  return Object.entries(table).flatMap(([star, rules]) => (rules.split(' ').some(applies) ? star : []));
}

/**
 * The common symbolic stars of one pillar. The stars of a branch's triad don't apply to the branch's own
 * pillar.
 */
export function shenshaOf(name: PillarName, pillars: Record<PillarName, string>): string[] {
  const pillar = pillars[name];
  // The year pillar is thus read from the day alone, the day pillar from the year alone, and the
  // others from both. Both can yield the same star, which the Set keeps once.
  const triadReferences = (['年柱', '日柱'] as const).filter((other) => other !== name);
  return [
    ...new Set([
      ...starsOf(BY_DAY_STEM, pillars.日柱.charAt(0), pillar),
      ...starsOf(BY_MONTH_BRANCH, pillars.月柱.charAt(1), pillar),
      ...starsOf(BY_YEAR_BRANCH, pillars.年柱.charAt(1), pillar),
      ...triadReferences.flatMap((other) => starsOf(BY_YEAR_OR_DAY_BRANCH, pillars[other].charAt(1), pillar)),
    ]),
  ];
}
