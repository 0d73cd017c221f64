import { asRecord, type JsonRecord } from '@/lib/values';

export const PILLAR_NAMES = ['年柱', '月柱', '日柱', '时柱'] as const;
export type PillarName = (typeof PILLAR_NAMES)[number];

export interface BaziPillar {
  天干: { 天干: string; 五行: string; 阴阳: string; 十神: string };
  地支: {
    地支: string;
    五行: string;
    阴阳: string;
    藏干: Partial<Record<'主气' | '中气' | '余气', { 天干: string; 十神: string }>>;
  };
  星运: string;
  自坐: string;
  空亡: string;
  纳音: string;
}

export interface BaziRelation {
  /** The first character of the other pillar's name. */
  柱: string;
  知识点: string;
  元素?: string;
}

export interface LuckCycle {
  干支: string;
  天干十神: string;
  地支十神: string[];
  开始年龄: number;
  结束年龄: number;
  开始年份: number;
  结束: number;
}

type TextField = '日主' | '八字' | '生肖' | '农历' | '阳历' | '性别' | '胎元' | '胎息' | '命宫' | '身宫';

/** A chart as the server computes it. A stored one may be incomplete, so show its values with `text`. */
export interface BaziData extends Record<PillarName, BaziPillar>, Record<TextField, string> {
  神煞: Record<PillarName, string[]>;
  /** By the first character of a pillar's name: its `柱名`, and its relations by kind. */
  刑冲合会: Record<string, Record<string, string | BaziRelation[]>>;
  大运: { 大运: LuckCycle[] };
}

export interface BaziCalculationRequest {
  birth_year: number;
  birth_month: number;
  birth_day: number;
  birth_hour: number;
  birth_minute: number;
  birth_calendar: 'solar' | 'lunar';
  birth_timezone?: string;
  /** 1 is male, 0 female. */
  gender: 0 | 1;
}

/** A value of a chart as it is shown; never empty. */
export const text = (value: unknown, fallback = ''): string => String(value ?? '').trim() || fallback || '--';

/** The four pillars in order; a missing one is an empty record. */
export const pillarList = (chart: JsonRecord): { label: PillarName; value: JsonRecord }[] =>
  PILLAR_NAMES.map((label) => ({ label, value: asRecord(chart[label]) }));
