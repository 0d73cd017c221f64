import { classNames } from '@/lib/dom/classNames';
import { type Child, createElement } from '@/lib/dom/createElement';
import { asList, asRecord, type JsonRecord } from '@/lib/values';
import { PILLAR_NAMES, pillarList, text } from '../baziData';
import { relationCards } from './relations';
import {
  branchColorClass,
  luckCycles,
  normalizeHiddenStems,
  pillarColorClass,
  stemColorClass,
  tagClass,
} from './rules';

const div = (className: string, ...children: Child[]) => createElement('div', className, ...children);
const span = (className: string, ...children: Child[]) => createElement('span', className, ...children);
const pillarHeading = (name: string) => div('bazi-pillar-name', name.replace('柱', ' 柱'));

export const labelledValue = (label: string, value: unknown): HTMLElement =>
  div('bazi-value', span('bazi-label', label), span('', text(value)));

export const renderInfoRow = (chart: JsonRecord): HTMLElement[] => [
  labelledValue(chart.性别 === '女' ? '坤造' : '乾造', text(chart.性别, '男')),
  labelledValue('公历', chart.阳历),
  labelledValue('农历', chart.农历),
  labelledValue('生肖', chart.生肖),
];

const character = (part: JsonRecord, key: '天干' | '地支'): HTMLElement[] => [
  div(classNames('bazi-character', pillarColorClass(part.五行)), text(part[key])),
  div('bazi-label', `${text(part.五行)} · ${text(part.阴阳)}`),
];

function hiddenStemChips(branch: JsonRecord): HTMLElement[] {
  const stems = normalizeHiddenStems(branch.藏干);
  return (stems.length > 0 ? stems : [{ gan: '—', shishen: '—' }]).map(({ gan, shishen }) =>
    div('bazi-hidden-stem', span(stemColorClass(gan), gan), span('bazi-label', shishen)),
  );
}

export const renderChart = (chart: JsonRecord): HTMLElement[] =>
  pillarList(chart).map(({ label, value }, column) => {
    const stem = asRecord(value.天干);
    const branch = asRecord(value.地支);
    const row = (name: string, className: string, ...children: Child[]) =>
      div(`bazi-pillar-row ${className}`, column === 0 && span('bazi-row-label', name), ...children);
    const tenGod =
      label === '日柱'
        ? span('bazi-ten-god is-day-master', '日主')
        : span('bazi-ten-god', text(stem.十神, '—'));
    return div(
      'bazi-pillar',
      pillarHeading(label),
      row('十神', 'is-ten-god', tenGod),
      row('天干', 'is-stem', ...character(stem, '天干')),
      row('地支', 'is-branch', ...character(branch, '地支')),
      row('藏干', 'is-hidden-stems', ...hiddenStemChips(branch)),
    );
  });

export const renderMetaGrid = (chart: JsonRecord): HTMLElement[] =>
  ['星运', '自坐', '空亡', '纳音'].flatMap((name, row) =>
    pillarList(chart).map(({ value }, column) =>
      div(
        classNames('bazi-meta-cell', row % 2 === 0 && 'is-shaded'),
        column === 0 && span('bazi-row-label', name),
        text(value[name]),
      ),
    ),
  );

export const renderMingzao = (chart: JsonRecord): HTMLElement[] =>
  ['胎元', '胎息', '命宫', '身宫'].map((name) => labelledValue(name, chart[name]));

export const renderShensha = (chart: JsonRecord): HTMLElement[] =>
  PILLAR_NAMES.map((pillar) => {
    const names = asList(asRecord(chart.神煞)[pillar]).map((name) => text(name));
    const tags = (names.length > 0 ? names : ['暂无']).map((name) =>
      span(classNames('bazi-tag', tagClass(name)), name),
    );
    return div('bazi-card', pillarHeading(pillar), div('bazi-tags', ...tags));
  });

export const renderRelations = (chart: JsonRecord): HTMLElement[] =>
  relationCards(chart).map(({ title, lines }) =>
    div(
      'bazi-card',
      div('bazi-pillar-name', title),
      ...lines.map(({ label, detail }) => div('bazi-relation', label, span('', detail))),
    ),
  );

export const renderDayun = (chart: JsonRecord, year: number): HTMLElement[] =>
  luckCycles(chart, year).map(({ stem, branch, tenGods, ages, years, isCurrent }) =>
    div(
      classNames('bazi-cycle', isCurrent && 'is-current'),
      div('bazi-cycle-name', span(stemColorClass(stem), stem), span(branchColorClass(branch), branch)),
      div('bazi-cycle-gods', ...tenGods.split(/(?=·)/).map((god) => span('', god))),
      div('', ages),
      div('bazi-label', years),
    ),
  );

export const renderFooter = (lastSections: string, brand: string): (string | HTMLElement)[] => [
  `详批排盘 · 十神 · 藏干 · 神煞 · 刑冲合会 · ${lastSections}`,
  createElement('br', ''),
  span('bazi-brand', `VESARO · ${brand}`),
];
