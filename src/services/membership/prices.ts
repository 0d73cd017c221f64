import { clamp } from '@/lib/numbers';
import { finiteNumber } from '@/lib/values';
import { uiLanguage } from '@/texts/languages';
import { i18next } from '@/texts/setup';

export interface PriceOptions {
  quantity?: number;
  /** Defaults to the interface's language. */
  language?: string;
  multiplier?: number;
}

/** What an action costs, as "30积分" or "30 Points"; an empty text without a price. */
export function formatPointsCost(unitPoints: unknown, options: PriceOptions = {}): string {
  if (typeof unitPoints !== 'number' || !Number.isFinite(unitPoints)) return '';
  const quantity = Math.max(1, finiteNumber(options.quantity) || 1);
  const multiplier = options.multiplier && Number.isFinite(options.multiplier) ? options.multiplier : 1;
  const product = unitPoints * quantity * (multiplier > 0 ? multiplier : 1);
  // 50 × 1.1 is 55.00000000000001 in binary; rounding that up must not give 56.
  const total = Math.ceil(Number(product.toFixed(6)));
  return i18next.t('price.points', {
    ns: 'common',
    lng: uiLanguage(options.language ?? i18next.language),
    points: total,
  });
}

export const labelWithPointsCost = (label: string, cost: string): string =>
  cost ? `${label}\u00a0\u00a0${cost}` : label;

const usesText = (uses: number, language: string): string =>
  i18next.t(uses === 1 ? 'price.one_use' : 'price.uses', { ns: 'common', lng: uiLanguage(language), uses });

/** Splits `count` actions into free uses and paid ones, as "1次数 + 30积分"; empty if a needed price is unknown. */
export function formatUsesAndPoints(
  count: number,
  freeUsesAvailable: number,
  unitPoints: unknown,
  language: string,
  multiplier = 1,
): string {
  const total = Math.max(1, Math.trunc(finiteNumber(count) || 1));
  const free = clamp(Math.trunc(finiteNumber(freeUsesAvailable) ?? 0), 0, total);
  const paid = total - free;
  if (paid === 0) return usesText(free, language);
  const points = formatPointsCost(unitPoints, { quantity: paid, language, multiplier });
  return points && free > 0 ? `${usesText(free, language)} + ${points}` : points;
}
