/*
 * Finds how the pillars of a chart combine, clash or harm each other. Each other pillar is
 * compared with the given one through the table of pairs, and then through the seasons, which need
 * three branches and so depend on the whole chart.
 */
import { type BaziRelation, PILLAR_NAMES, type PillarName } from '@/services/insight/model/baziData';

/** Each pair of stems or branches is followed by the element that it yields, if any. */
const RELATIONS = [
  { kind: '合', verb: '相合', pairs: '甲己土 乙庚金 丙辛水 丁壬木 戊癸火' },
  { kind: '冲', verb: '相冲', pairs: '甲庚 乙辛 丙壬 丁癸' },
  { kind: '地支合', verb: '六合', pairs: '子丑土 寅亥木 卯戌火 辰酉金 巳申水 午未土' },
  { kind: '地支冲', verb: '相冲', pairs: '子午 丑未 寅申 卯酉 辰戌 巳亥' },
  { kind: '半合', verb: '半合', pairs: '申子水 子辰水 亥卯木 卯未木 寅午火 午戌火 巳酉金 酉丑金' },
  { kind: '拱', verb: '拱合', pairs: '申辰水 亥未木 寅戌火 巳丑金' },
  { kind: '刑', verb: '相刑', pairs: '子卯 寅巳 巳申 寅申 丑戌 戌未 丑未 辰辰 午午 酉酉 亥亥' },
  { kind: '害', verb: '相害', pairs: '子未 丑午 寅巳 卯辰 申亥 酉戌' },
  { kind: '破', verb: '相破', pairs: '子酉 丑辰 寅亥 卯午 巳申 未戌' },
];

/** The three branches of a season, and its element. */
const SEASONS = { 寅卯辰: '木', 巳午未: '火', 申酉戌: '金', 亥子丑: '水' };

/**
 * Takes the pair in either order and ignores the element after it. Stems and branches share no
 * characters, so searching whole pillars can't mix them up. A pair such as 辰辰 needs 辰 in both
 * pillars.
 */
const joins = ([first = '', second = '']: string, a: string, b: string): boolean =>
  (a.includes(first) && b.includes(second)) || (a.includes(second) && b.includes(first));

/** The relations of one pillar to the other three, by kind. */
export function relationsOf(
  name: PillarName,
  pillars: Record<PillarName, string>,
): Record<string, BaziRelation[]> {
  const own = pillars[name];
  const chart = Object.values(pillars).join('');
  const fullSeasons = Object.entries(SEASONS).filter(([branches]) =>
    [...branches].every((branch) => chart.includes(branch)),
  );
  const found: Record<string, BaziRelation[]> = {};

  for (const other of PILLAR_NAMES.filter((candidate) => candidate !== name)) {
    const add = (kind: string, 知识点: string, 元素?: string) => {
      found[kind] = [...(found[kind] ?? []), { 柱: other.charAt(0), 知识点, 元素 }];
    };
    for (const { kind, verb, pairs } of RELATIONS) {
      const pair = pairs.split(' ').find((candidate) => joins(candidate, own, pillars[other]));
      // The third character is the element; pairs without one leave it undefined.
      if (pair) add(kind, pair.slice(0, 2) + verb, pair[2]);
    }
    // Two equal branches collapse into one and don't count as part of a season. With the branches
    // 午, 巳, 辰 and 未, the season 巳午未 is full, so 午 gets 会 with 巳 and with 未, but not with 辰.
    const branches = new Set([own.charAt(1), pillars[other].charAt(1)]);
    for (const [season, element] of fullSeasons) {
      if (branches.size === 2 && [...branches].every((branch) => season.includes(branch)))
        add('会', `${season}三会`, element);
    }
  }
  return found;
}
