import { asRecord, isRecord, type JsonRecord } from '@/lib/values';
import { PILLAR_NAMES, pillarList, text } from '../baziData';

const COLON = '：';

const RELATION_LABELS = new Map([
  ['合', '天干合'],
  ['冲', '天干冲'],
  ['刑', '地支刑'],
  ['害', '地支害'],
  ['破', '地支破'],
  ['会', '地支会'],
  ['半合', '地支半合'],
]);

function renderRelationLine(key: string, entry: unknown): string {
  const label = (RELATION_LABELS.get(key) ?? key) + COLON;
  if (!isRecord(entry)) return label + text(entry, '—');
  const partner = entry.柱 ? `与${text(entry.柱)}柱 ` : '';
  const outcome = entry.元素 ? ` → ${text(entry.元素)}` : '';
  return label + partner + text(entry.知识点 || entry.拱 || entry.元素, '—') + outcome;
}

const linesOf = (key: string, value: unknown): string[] =>
  [value].flat().map((entry) => renderRelationLine(key, entry));

/** A value is one relation, a list of them, or a record of further kinds. */
function linesOfKind([key, value]: [string, unknown]): string[] {
  if (!isRecord(value) || value.知识点) return linesOf(key, value);
  return Object.entries(value).flatMap(([subKey, entry]) => (entry ? linesOf(subKey, entry) : []));
}

const normalizeRelations = (relations: unknown) =>
  Object.entries(asRecord(relations)).map(([pillar, entry]) => {
    const { 柱名, 干支, ...kinds } = asRecord(entry);
    return {
      pillar,
      title: `${pillar}柱 · ${text(柱名 || 干支)}`,
      lines: Object.entries(kinds).flatMap(linesOfKind),
    };
  });

function splitLine(line: string): { label: string; detail: string } {
  const [label, ...rest] = line.split(COLON);
  return { label: (label || '关系') + COLON, detail: rest.join(COLON) || '—' };
}

function pillarRank({ pillar }: { pillar: string }): number {
  const rank = PILLAR_NAMES.findIndex((name) => name[0] === pillar);
  return rank < 0 ? PILLAR_NAMES.length : rank;
}

/** The cards to show, titled with the chart's own characters where it has them. */
export function relationCards(chart: JsonRecord) {
  const characters = new Map(
    pillarList(chart).map(({ label, value }) => [
      label[0],
      [asRecord(value.天干).天干, asRecord(value.地支).地支].join(''),
    ]),
  );
  // The database doesn't keep the order of a record's keys.
  const cards = normalizeRelations(chart.刑冲合会).sort((a, b) => pillarRank(a) - pillarRank(b));
  return cards.map(({ pillar, title, lines }) => ({
    title: characters.get(pillar) ? `${pillar}柱 · ${characters.get(pillar)}` : title,
    lines: (lines.length > 0 ? lines : ['暂无明显刑冲合会信息']).map(splitLine),
  }));
}
