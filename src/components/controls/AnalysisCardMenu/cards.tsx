/*
 * Lists the cards that the menu can offer, each with its id, two label keys and a drawing. The
 * menu filters this list by id and takes position and delay from what is left, so moving an entry
 * here moves its card in the fan.
 */
import type { ReactNode } from 'react';
import type { TextKey } from '@/texts/keys';

/**
 * These ids are what `onSelect` reports and what `include` and `exclude` name. A new id compiles
 * without an entry in `ANALYSIS_CARDS`, but then no card appears for it.
 */
export type AnalysisCardType =
  'mbti' | 'bazi-ziping' | 'bazi-mangpai' | 'ziwei' | 'guardian' | 'role-chat' | 'create-role';

interface AnalysisCard {
  /**
   * Must be unique in the list, since it is also the React key.
   */
  type: AnalysisCardType;
  /** Keys of the `bazi` texts. */
  englishKey: TextKey<'bazi'>;
  /**
   * Shown together with the English label, not in place of it.
   */
  chineseKey: TextKey<'bazi'>;
  /** Drawn in a square of 36 units, inside a faint circle. */
  figure: ReactNode;
}

/**
 * Shared by two cards, one of which dims it and draws a line across. The path runs down the middle
 * from y = 10 to 26, bulging right, then left, and returns along the right edge. The upper dot
 * thus lies on the empty part and the lower one on the filled part, which is why the lower takes
 * the panel's colour.
 */
const yinYang = (
  <>
    <circle cx="18" cy="18" r="8" />
    <path d="M18 10a4 4 0 0 1 0 8 4 4 0 0 0 0 8 8 8 0 0 0 0-16Z" fill="currentColor" stroke="none" />
    <circle cx="18" cy="14" r="1.2" fill="currentColor" stroke="none" />
    <circle cx="18" cy="22" r="1.2" fill="var(--panel)" stroke="none" />
  </>
);

/** In the order of the fan. */
export const ANALYSIS_CARDS: AnalysisCard[] = [
  {
    type: 'mbti',
    englishKey: 'analysis_card.mbti_en',
    chineseKey: 'analysis_card.mbti_zh',
    figure: (
      <>
        <circle cx="18" cy="18" r="10" opacity="0.6" />
        <path d="M13.5 22.5v-9l4.5 5.5 4.5-5.5v9" />
      </>
    ),
  },
  {
    type: 'bazi-ziping',
    englishKey: 'analysis_card.bazi_ziping_en',
    chineseKey: 'analysis_card.bazi_ziping_zh',
    figure: yinYang,
  },
  {
    type: 'bazi-mangpai',
    englishKey: 'analysis_card.bazi_mangpai_en',
    chineseKey: 'analysis_card.bazi_mangpai_zh',
    figure: (
      <>
        <g opacity="0.5">{yinYang}</g>
        <path d="M7 18h22" />
      </>
    ),
  },
  {
    type: 'ziwei',
    englishKey: 'analysis_card.ziwei_en',
    chineseKey: 'analysis_card.ziwei_zh',
    figure: (
      <>
        <path d="m18 8.5 2.35 6.27 6.68.3-5.23 4.17 1.78 6.45L18 22l-5.58 3.69 1.78-6.45-5.23-4.17 6.68-.3Z" />
        <circle cx="18" cy="18" r="1.4" fill="currentColor" stroke="none" />
      </>
    ),
  },
  {
    type: 'guardian',
    englishKey: 'analysis_card.guardian_en',
    chineseKey: 'analysis_card.guardian_zh',
    figure: (
      <>
        <path d="M18 9.5 25 12v5.6c0 4.3-2.8 7.3-7 9-4.2-1.7-7-4.7-7-9V12Z" />
        <circle cx="18" cy="17.6" r="1.8" fill="currentColor" stroke="none" />
      </>
    ),
  },
  {
    type: 'role-chat',
    englishKey: 'analysis_card.role_chat_en',
    chineseKey: 'analysis_card.role_chat_zh',
    figure: (
      <>
        <path d="M11 13.5h14M11 18h10M11 22.5h6" />
        <circle cx="23.5" cy="22" r="2.2" />
      </>
    ),
  },
  {
    type: 'create-role',
    englishKey: 'analysis_card.create_role_en',
    chineseKey: 'analysis_card.create_role_zh',
    figure: (
      <>
        <circle cx="18" cy="18" r="9" />
        <path d="M18 13.5v9M13.5 18h9" />
      </>
    ),
  },
];
