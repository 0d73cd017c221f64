import { shuffleWith } from '@/lib/shuffle';
import type { DomainLetter } from './domains/domain';
import { type MbtiQuestion, QUESTIONS_300 } from './questions';

/** The facets that matter most for the letter pair of their domain. */
const SELECTED_FACETS: Partial<Record<DomainLetter, number[]>> = {
  E: [1, 2, 3, 4, 5, 6],
  O: [1, 2, 4, 5],
  A: [1, 3, 4, 6],
  C: [2, 3, 4, 5, 6],
};

const EXACT_76_QUESTION_IDS = new Set(
  Object.values({
    E1: [2, 62, 212, 272],
    E2: [37, 157, 247],
    E3: [12, 42, 132, 162],
    E4: [47, 77, 167],
    E5: [22, 142, 172],
    E6: [27, 57, 147, 177],
    O1: [3, 33, 63, 93, 273],
    O2: [8, 68, 188, 218],
    O4: [18, 138, 168, 288],
    O5: [53, 203, 233, 263],
    A1: [4, 34, 64, 184],
    A3: [74, 104, 194, 284],
    A4: [169, 199, 229, 259],
    A6: [29, 59, 119, 149, 239],
    C2: [40, 160, 190, 220],
    C3: [45, 105, 165, 195, 225],
    C4: [50, 140, 260, 290],
    C5: [55, 145, 205, 265],
    C6: [120, 150, 210, 270],
  }).flat(),
);

const getSelectedQuestions = (questions: readonly MbtiQuestion[]): MbtiQuestion[] =>
  questions.filter(({ domain, facet }) => SELECTED_FACETS[domain]?.includes(facet));

export type PresetId = 'full' | 'short';

interface MbtiVersionPreset {
  /** The storage key of its unfinished run. */
  storageKey: string;
  /** Returns a new list, in bank order. */
  getQuestions(): MbtiQuestion[];
}

export const VERSION_PRESETS: Record<PresetId, MbtiVersionPreset> = {
  full: { storageKey: 'mbti_full_state_v4', getQuestions: () => getSelectedQuestions(QUESTIONS_300) },
  short: {
    storageKey: 'mbti_short_state_v4',
    getQuestions: () => QUESTIONS_300.filter(({ id }) => EXACT_76_QUESTION_IDS.has(id)),
  },
};

export const shuffleQuestions = (questions: readonly MbtiQuestion[], random = Math.random): MbtiQuestion[] =>
  shuffleWith(questions, random);

/** Returns null unless the ids contain each question exactly once. */
export function orderQuestionsByIds(
  questions: readonly MbtiQuestion[],
  ids: readonly unknown[],
): MbtiQuestion[] | null {
  const byId = new Map<unknown, MbtiQuestion>(questions.map((question) => [question.id, question]));
  const ordered = [...new Set(ids)].flatMap((id) => byId.get(id) ?? []);
  return ids.length === questions.length && ordered.length === questions.length ? ordered : null;
}
