import { asList, asRecord, type JsonRecord } from '@/lib/values';
import { text } from '../baziData';

const ELEMENTS = [
  { className: 'c-wood', element: ['木'], stems: ['甲', '乙'], branches: ['寅', '卯'] },
  { className: 'c-fire', element: ['火'], stems: ['丙', '丁'], branches: ['巳', '午'] },
  { className: 'c-earth', element: ['土'], stems: ['戊', '己'], branches: ['辰', '戌', '丑', '未'] },
  { className: 'c-metal', element: ['金'], stems: ['庚', '辛'], branches: ['申', '酉'] },
  { className: 'c-water', element: ['水'], stems: ['壬', '癸'], branches: ['子', '亥'] },
];

const colorClassBy =
  (kind: 'element' | 'stems' | 'branches') =>
  (value: unknown): string =>
    ELEMENTS.find((entry) => entry[kind].includes(text(value)))?.className ?? '';

export const pillarColorClass = colorClassBy('element');
export const stemColorClass = colorClassBy('stems');
export const branchColorClass = colorClassBy('branches');

const AUSPICIOUS = /贵人|天德|月德|文昌|福星|德秀|天厨|将星|金舆|红鸾|学堂|词馆|太极/;
const INAUSPICIOUS = /煞|刑|冲|丧门|孤辰|亡神|披头|灾|空亡|勾绞/;

export function tagClass(name: string): 'good' | 'bad' | '' {
  if (AUSPICIOUS.test(name)) return 'good';
  return INAUSPICIOUS.test(name) ? 'bad' : '';
}

export function normalizeHiddenStems(hiddenStems: unknown): { gan: string; shishen: string }[] {
  const byStrength = asRecord(hiddenStems);
  return [byStrength.主气, byStrength.中气, byStrength.余气]
    .filter(Boolean)
    .map(asRecord)
    .map((stem) => ({ gan: text(stem.天干), shishen: text(stem.十神, '—') }));
}

/** The luck cycles to show; `year` decides which one is current. */
export const luckCycles = (chart: JsonRecord, year: number) =>
  asList(asRecord(chart.大运).大运)
    .map(asRecord)
    .map((cycle) => ({
      stem: text(cycle.干支).slice(0, 1),
      branch: text(cycle.干支).slice(1),
      tenGods: [text(cycle.天干十神, '—'), ...asList(cycle.地支十神).map((god) => text(god))].join('·'),
      ages: `${text(cycle.开始年龄)}~${text(cycle.结束年龄)}岁`,
      years: `${text(cycle.开始年份)}-${text(cycle.结束)}`,
      isCurrent: Number(cycle.开始年份 ?? 0) <= year && year <= Number(cycle.结束 ?? 0),
    }));
