/*
 * Turns type codes, confidence levels and dimension bars into texts of the "mbti" namespace. Type
 * codes pass through one check, which decides between a type's own texts and a fallback.
 */
import { i18next } from '@/texts/setup';
import type { MbtiConfidenceLevel, MbtiDimensionBar } from './model/mbtiDimensions';
import type { MbtiTypeDescription } from './model/mbtiTypeDescriptions';
import { isMbtiType, type MbtiType } from './model/mbtiTypes';

export interface MbtiConfidence {
  key: MbtiConfidenceLevel;
  className: string;
  label: string;
}

/**
 * With null as the language, each call uses the one that is current then, so the constant survives
 * a language switch.
 */
const t = i18next.getFixedT(null, 'mbti');

/** The type as it is written in text keys; null if it has no texts. */
const textKeyOf = (type: string) =>
  isMbtiType(type.toUpperCase()) ? (type.toLowerCase() as Lowercase<MbtiType>) : null;

/**
 * Case doesn't matter: "Intj" leads to type_name_intj. An unknown code is returned as it came.
 */
export function getMbtiTypeName(type: string): string {
  const key = textKeyOf(type);
  return key ? t(`type_name_${key}`) : type;
}

export function getMbtiTypeDescription(type: string): MbtiTypeDescription {
  const key = textKeyOf(type);
  if (!key) return { title: t('desc_fallback_title'), summary: t('desc_fallback_summary'), keywords: [] };
  return {
    title: t(`desc_title_${key}`),
    summary: t(`desc_summary_${key}`),
    keywords: t(`desc_keywords_${key}`).split(','),
  };
}

export function getMbtiConfidence(level: unknown): MbtiConfidence {
  // Anything else, including a missing level, counts as low.
  const key = level === 'high' || level === 'medium' ? level : 'low';
  return { key, className: `conf-${key}`, label: t(`conf_${key}`) };
}

/** Empty when no bar is uncertain. */
export function buildMbtiAmbiguityNotice(bars: readonly MbtiDimensionBar[]): string {
  // A bar with 47.5 and 52.5 gives "E/I" followed by both numbers in the translated brackets.
  const items = bars
    .filter(({ uncertain }) => uncertain)
    .map(
      ({ leftLabel, rightLabel, leftPercent: a, rightPercent: b }) =>
        `${leftLabel}/${rightLabel}${t('notice_paren', { a, b })}`,
    );
  return items.length > 0 ? t('notice_prefix') + items.join(t('notice_sep')) + t('notice_suffix') : '';
}
