import { clamp } from '@/lib/numbers';
import { shuffleWith } from '@/lib/shuffle';
import type { QuoteItem } from '@/services/social/discoverQuotes';

/** Each category's share of the questions that the guardian chat suggests. Their order resolves ties. */
const QUESTION_SHARES = [
  ['guide', 0.2],
  ['explore', 0.3],
  ['growth', 0.2],
  ['resonance', 0.3],
] as const;

export type QuestionCategory = (typeof QUESTION_SHARES)[number][0];

/** How many of `count` questions each category gets, by the largest remainder method. */
export function questionQuotas(count: number): Record<QuestionCategory, number> {
  const wanted = Math.max(0, Math.floor(count));
  const parts = QUESTION_SHARES.map(([category, share]) => {
    const quota = Math.floor(wanted * share);
    return { category, quota, remainder: wanted * share - quota };
  });
  const byRemainder = [...parts].sort((a, b) => b.remainder - a.remainder);
  let total = parts.reduce((sum, part) => sum + part.quota, 0);
  for (let next = 0; total < wanted; next++, total++) byRemainder[next % byRemainder.length]!.quota += 1;
  return Object.fromEntries(parts.map(({ category, quota }) => [category, quota])) as Record<
    QuestionCategory,
    number
  >;
}

const ofCategory = (list: readonly QuoteItem[], category: string): QuoteItem[] =>
  list.filter((item) => item.category === category);

/** Whether the list can fill every category's part of `count` questions. */
export function hasBalancedQuestionPool(list: readonly QuoteItem[], count = 10): boolean {
  return Object.entries(questionQuotas(count)).every(
    ([category, quota]) => ofCategory(list, category).length >= quota,
  );
}

export interface QuestionSelection {
  random?: () => number;
  /** Texts that were shown before. They are repeated only when nothing else is left. */
  previousTexts?: readonly string[];
}

/** Up to `count` questions in a mixed order, balanced by category as far as the list allows. */
export function selectBalancedQuestions(
  list: readonly QuoteItem[],
  count = 10,
  { random = Math.random, previousTexts = [] }: QuestionSelection = {},
): QuoteItem[] {
  const wanted = clamp(Math.floor(count), 0, list.length);
  if (wanted === 0) return [];
  const shown = new Set(previousTexts);
  const taken = new Map<string, QuoteItem>();

  const freshFirst = (items: readonly QuoteItem[]): QuoteItem[] => {
    const shuffled = shuffleWith(items, random);
    return [
      ...shuffled.filter((item) => !shown.has(item.text)),
      ...shuffled.filter((item) => shown.has(item.text)),
    ];
  };
  const take = (items: readonly QuoteItem[], most: number) => {
    const end = taken.size + most;
    for (const item of items) {
      if (taken.size >= end) return;
      if (!taken.has(item.text)) taken.set(item.text, item);
    }
  };

  for (const [category, quota] of Object.entries(questionQuotas(wanted))) {
    take(freshFirst(ofCategory(list, category)), quota);
  }
  // Always shuffled, even if nothing is missing, so that equal random numbers give equal selections.
  const left = list.filter((item) => taken.get(item.text) !== item);
  const others = freshFirst(left.filter((item) => item.category !== 'resonance'));
  const resonance = freshFirst(ofCategory(left, 'resonance'));
  take([...others, ...resonance], wanted - taken.size);
  return shuffleWith([...taken.values()], random);
}
