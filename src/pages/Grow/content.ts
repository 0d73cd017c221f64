export const GROW_CATEGORIES = ['all', 'soul', 'mind', 'body', 'cosmos', 'relation', 'energy'] as const;

export type GrowCategory = (typeof GROW_CATEGORIES)[number];

export interface GrowCard {
  cat: Exclude<GrowCategory, 'all'>;
  title: string;
  subtitle: string;
  /** Selects the gradients of its image area in the style sheet. */
  motif: 'gate' | 'summit' | 'breath' | 'planet' | 'eclipse' | 'page' | 'sound';
  isFeatured?: boolean;
}

/** A row holds one card or a pair. The examples exist in Chinese only. */
export const GROW_ROWS: GrowCard[][] = [
  [
    {
      cat: 'soul',
      title: '穿越黑暗之门：灵魂觉醒的七个阶段',
      subtitle: '一张意识进化的深度地图',
      motif: 'gate',
      isFeatured: true,
    },
  ],
  [
    { cat: 'mind', title: '拥抱恐惧的勇气', subtitle: '认知转换练习', motif: 'summit' },
    { cat: 'body', title: '呼吸冥想指南', subtitle: '身心合一练习', motif: 'breath' },
  ],
  [
    {
      cat: 'cosmos',
      title: '星空之下的存在之问',
      subtitle: '你在宇宙中的位置，比你以为的更重要',
      motif: 'planet',
    },
  ],
  [
    { cat: 'soul', title: '直面阴影自我', subtitle: '荣格心理学入门', motif: 'eclipse' },
    { cat: 'mind', title: '正念日记指南', subtitle: '每日觉察练习', motif: 'page' },
  ],
  [
    {
      cat: 'body',
      title: '声音疗愈：频率与意识的共振',
      subtitle: '用声波唤醒灵魂中沉睡的层次',
      motif: 'sound',
    },
  ],
];
