import { clamp } from '@/lib/numbers';
import { finiteNumber } from '@/lib/values';

export interface PriceOptions {
  quantity?: number;
  /** The interface's language. */
  language?: string;
  multiplier?: number;
}

const isTraditional = (language: string): boolean => /^zh-(tw|hk)/i.test(language);

function pointsWord(language: string): string {
  if (isTraditional(language)) return '積分';
  return /^zh/i.test(language) ? '积分' : ' Points';
}

/** What an action costs, as "30积分" or "30 Points"; an empty text without a price. */
export function formatPointsCost(unitPoints: unknown, options: PriceOptions = {}): string {
  if (typeof unitPoints !== 'number' || !Number.isFinite(unitPoints)) return '';
  const quantity = Math.max(1, finiteNumber(options.quantity) || 1);
  const multiplier = options.multiplier && Number.isFinite(options.multiplier) ? options.multiplier : 1;
  const product = unitPoints * quantity * (multiplier > 0 ? multiplier : 1);
  // 50 × 1.1 is 55.00000000000001 in binary; rounding up must not make 56 of it.
  const total = Math.ceil(Number(product.toFixed(6)));
  return `${total}${pointsWord(options.language ?? '')}`;
}

export function labelWithPointsCost(label: string, unitPoints: unknown, options?: PriceOptions): string {
  const cost = formatPointsCost(unitPoints, options);
  return cost ? `${label}\u00a0\u00a0${cost}` : label;
}

function usesText(uses: number, language: string): string {
  if (/^en/i.test(language)) return uses === 1 ? '1 use' : `${uses} uses`;
  return `${uses}${isTraditional(language) ? '次數' : '次数'}`;
}

/** Splits `count` actions into free uses and paid ones, as "1次数 + 30积分". */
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
  const points = paid > 0 ? formatPointsCost(unitPoints, { quantity: paid, language, multiplier }) : '';
  return [free > 0 ? usesText(free, language) : '', points].filter(Boolean).join(' + ');
}
