/*
 * Pins down how the guardian questions are shared out, shuffled and chosen. The tests build small
 * pools of numbered texts, run the selection on them and count the result by category. Where the
 * order matters, fixed numbers replace the random source.
 */
import { expect, it } from 'vitest';
import { shuffleWith } from '@/lib/shuffle';
import type { QuoteItem } from '@/services/social/discoverQuotes';
import { hasBalancedQuestionPool, questionQuotas, selectBalancedQuestions } from './guardianQuestions';

/**
 * Each text is unique, as the selection treats equal texts as one question.
 */
const pool = (sizes: Record<string, number>): QuoteItem[] =>
  Object.entries(sizes).flatMap(([category, size]) =>
    Array.from({ length: size }, (_, index) => ({ text: `${category} ${index}`, category })),
  );
/**
 * Questions of other categories aren't counted, so the sum can be below the list's length.
 */
const sizesOf = (list: QuoteItem[]) =>
  ['guide', 'explore', 'growth', 'resonance'].map(
    (category) => list.filter((item) => item.category === category).length,
  );

it('shares any number of questions out by category', () => {
  // The first row is for one question, the last for twelve. Five questions give 1, 1.5, 1 and 1.5;
  // rounded down that makes 4, and the missing one goes to explore, the first of the tied.
  const table = [
    [0, 1, 0, 0],
    [0, 1, 0, 1],
    [1, 1, 0, 1],
    [1, 1, 1, 1],
    [1, 2, 1, 1],
    [1, 2, 1, 2],
    [2, 2, 1, 2],
    [2, 2, 2, 2],
    [2, 3, 2, 2],
    [2, 3, 2, 3],
    [2, 4, 2, 3],
    [2, 4, 2, 4],
  ];
  expect(table.map((_, index) => Object.values(questionQuotas(index + 1)))).toEqual(table);
});

it('shuffles by the given random numbers alone', () => {
  expect(shuffleWith(['a', 'b', 'c'], () => 0)).toEqual(['b', 'c', 'a']);
  // Math.random never returns 1, but even then no item may get lost.
  expect(shuffleWith(['a', 'b', 'c'], () => 1)).toEqual(['a', 'b', 'c']);
});

it('prefers questions that were not shown before', () => {
  const list = pool({ guide: 5, explore: 6, growth: 5, resonance: 6 });
  const unseen = ['explore 2', 'explore 5'];
  const previousTexts = list.map((item) => item.text).filter((text) => !unseen.includes(text));
  // Both unseen texts fit into explore's quota of 3; the other eight places have to repeat shown
  // ones.
  const selected = selectBalancedQuestions(list, 10, { previousTexts });
  expect(sizesOf(selected)).toEqual([2, 3, 2, 3]);
  expect(selected.map((item) => item.text)).toEqual(expect.arrayContaining(unseen));
});

it('returns fewer questions from a small pool, those about resonance last', () => {
  const thin = pool({ guide: 2, explore: 3, growth: 2, resonance: 2 });
  expect(hasBalancedQuestionPool(thin)).toBe(false);
  expect(new Set(selectBalancedQuestions(thin)).size).toBe(9);

  // The quotas 2, 3, 2, 3 yield only 8 questions, as guide is empty. The one from "other" fills
  // the first gap and resonance the second, hence 4.
  const uneven = pool({ guide: 0, explore: 3, growth: 2, resonance: 8, other: 1 });
  expect(sizesOf(selectBalancedQuestions(uneven, 10))).toEqual([0, 3, 2, 4]);
});

it('uses its random numbers in a fixed order', () => {
  const list = pool({ guide: 3, explore: 3, growth: 3, resonance: 3, other: 2 });
  const draws = [0.11, 0.72, 0.35, 0.94, 0.58, 0.23, 0.87, 0.46];
  let drawn = 0;
  // The counter runs on past the eight numbers, which repeat, so it also tells how many were
  // drawn.
  const random = () => draws[drawn++ % draws.length]!;
  const texts = selectBalancedQuestions(list, 4, { random }).map((item) => item.text);
  // Random numbers: 4 × 2 within the categories, 7 and 1 for the remaining questions, 3 for the final order.
  expect(drawn).toBe(19);
  expect(texts).toEqual(['explore 0', 'resonance 1', 'growth 2', 'guide 2']);
});
