import type { MbtiLetter } from '@/services/insight/model/mbtiDimensions';
import type { Language } from './texts';

export type PoleNames = Record<MbtiLetter, string>;

export const POLE_NAMES: Record<Language, PoleNames> = {
  zh: { E: '外倾', I: '内倾', N: '直觉', S: '实感', T: '思维', F: '情感', J: '判断', P: '展望' },
  zh_tw: { E: '外傾', I: '內傾', N: '直覺', S: '實感', T: '思維', F: '情感', J: '判斷', P: '展望' },
  en: {
    E: 'Extraversion',
    I: 'Introversion',
    N: 'Intuition',
    S: 'Sensing',
    T: 'Thinking',
    F: 'Feeling',
    J: 'Judging',
    P: 'Prospecting',
  },
};
