import { expect, test } from 'vitest';
import { orderQuestionsByIds, VERSION_PRESETS } from './presets';
import { type MbtiQuestion, QUESTIONS_300 } from './questions';
import { type Answers, buildMbtiPayload, computeMBTI } from './scoring';

const full = VERSION_PRESETS.full.getQuestions();
const short = VERSION_PRESETS.short.getQuestions();

function countBy(questions: readonly MbtiQuestion[], keyOf: (question: MbtiQuestion) => string) {
  const counts: Record<string, number> = {};
  for (const key of questions.map(keyOf)) counts[key] = (counts[key] ?? 0) + 1;
  return counts;
}

/** Answers whose keyed values add up to `sum`. */
function answersScoring(questions: MbtiQuestion[], sum: number): Answers {
  return Object.fromEntries(
    questions.map(({ id, keyed }, index) => {
      const scored = Math.floor((sum + index) / questions.length);
      return [id, keyed === '+' ? scored : 6 - scored];
    }),
  ) as Answers;
}

test("the bank follows the inventory's numbering, with a translation of its own for each item", () => {
  expect(QUESTIONS_300.map(({ id }) => id)).toEqual(Array.from({ length: 300 }, (_, index) => index + 1));
  expect(new Set(QUESTIONS_300.map(({ text_zh }) => text_zh)).size).toBe(300);
  expect(QUESTIONS_300[36]).toMatchObject({
    text: 'Talk to a lot of different people at parties.',
    text_zh_tw: '在聚會上會和許多不同的人聊天',
    domain: 'E',
    facet: 2,
    item_in_facet: 2,
  });
  expect(QUESTIONS_300[299]).toMatchObject({ facet_name: 'Cautiousness', item_in_facet: 10, keyed: '-' });
});

test('the presets hold their items, keyed as published', () => {
  expect(countBy(full, ({ domain, keyed }) => domain + keyed)).toEqual({
    'E+': 36,
    'E-': 24,
    'O+': 20,
    'O-': 20,
    'A+': 18,
    'A-': 22,
    'C+': 25,
    'C-': 25,
  });
  expect(countBy(short, ({ domain }) => domain)).toEqual({ E: 21, O: 17, A: 17, C: 21 });
  expect(short.filter((question) => !full.includes(question))).toEqual([]);
});

test.each([
  [46, { highPercent: 3.7, lowPercent: 96.3, dominantLetter: 'S' }],
  [50, { highPercent: 6.3, lowPercent: 93.8 }],
  [111, { highPercent: 44.4, isAmbiguous: false }],
  [112, { highPercent: 45, isAmbiguous: true, dominantLetter: 'S' }],
  [120, { highPercent: 50, dominantLetter: 'N' }],
  [128, { highPercent: 55, isAmbiguous: true }],
])('40 items that score %i', (sum, score) => {
  const answers = answersScoring(
    full.filter(({ domain }) => domain === 'O'),
    sum,
  );
  expect(computeMBTI(full, answers).dimensions[1]).toMatchObject(score);
});

test.each([
  [{}, 'ENFJ', 'low', 'E/I', 50],
  [answersScoring(full, 190 * 5), 'ENFJ', 'high', 'E/I', 100],
  [answersScoring(full, 190), 'ISTP', 'high', 'I/E', 100],
])(
  'a result is handed over with the dominant letters first (%#)',
  (answers, mbtiType, confidence, dimension, highPercent) => {
    const payload = buildMbtiPayload(computeMBTI(full, answers));
    expect(payload).toMatchObject({ mbtiType, confidence });
    expect(payload.dimensions[0]).toMatchObject({ dimension, highPercent });
  },
);

test.each([[[1, 2]], [[1, 2, 2]], [[1, 2, 4]], [[1, 2, 3, 3]]])(
  'the order %j does not fit three items',
  (ids) => {
    expect(orderQuestionsByIds(QUESTIONS_300.slice(0, 3), ids)).toBeNull();
  },
);
