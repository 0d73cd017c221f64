import {
  confidenceLevel,
  isAmbiguousPercent,
  type MbtiConfidenceLevel,
  type MbtiLetter,
  type MbtiPayload,
  MIDPOINT_PERCENT,
} from '@/services/insight/model/mbtiDimensions';
import type { DimensionId } from './domains/domain';
import type { MbtiQuestion } from './questions';

/** From "very inaccurate" to "very accurate". */
export const LIKERT_OPTIONS = [1, 2, 3, 4, 5] as const;
export type Answer = (typeof LIKERT_OPTIONS)[number];
/** By question id. */
export type Answers = Partial<Record<number, Answer>>;

const NEUTRAL_ANSWER = 3;

export const asAnswer = (value: unknown): Answer | undefined =>
  LIKERT_OPTIONS.find((option) => option === Number(value));

/** The high letter is the one for a high score of the domain. */
const MBTI_DIMENSIONS = [
  { id: 'EI', domain: 'E', highLabel: 'E', lowLabel: 'I' },
  { id: 'SN', domain: 'O', highLabel: 'N', lowLabel: 'S' },
  { id: 'TF', domain: 'A', highLabel: 'F', lowLabel: 'T' },
  { id: 'JP', domain: 'C', highLabel: 'J', lowLabel: 'P' },
] as const;

interface MbtiDimensionScore {
  dimensionId: DimensionId;
  highLabel: MbtiLetter;
  lowLabel: MbtiLetter;
  highPercent: number;
  lowPercent: number;
  dominantLetter: MbtiLetter;
  isAmbiguous: boolean;
  questionCount: number;
  answeredCount: number;
}

export interface MbtiScoreResult {
  type: string;
  dimensions: MbtiDimensionScore[];
  confidence: MbtiConfidenceLevel;
}

const roundToTenth = (value: number): number => Math.round(value * 10) / 10;

function percentageOf(items: MbtiQuestion[], answers: Answers): number {
  if (items.length === 0) return MIDPOINT_PERCENT;
  let sum = 0;
  for (const { id, keyed } of items) {
    const answer = answers[id] ?? NEUTRAL_ANSWER;
    sum += keyed === '+' ? answer : 2 * NEUTRAL_ANSWER - answer;
  }
  // The order of these operations decides how borderline values round.
  return ((sum / items.length - 1) / 4) * 100;
}

export function computeMBTI(questions: readonly MbtiQuestion[], answers: Answers): MbtiScoreResult {
  const dimensions = MBTI_DIMENSIONS.map(({ id, domain, highLabel, lowLabel }): MbtiDimensionScore => {
    const items = questions.filter((question) => question.domain === domain);
    const percentage = percentageOf(items, answers);
    const highPercent = roundToTenth(percentage);
    return {
      dimensionId: id,
      highLabel,
      lowLabel,
      highPercent,
      lowPercent: roundToTenth(100 - percentage),
      dominantLetter: highPercent >= MIDPOINT_PERCENT ? highLabel : lowLabel,
      isAmbiguous: isAmbiguousPercent(highPercent),
      questionCount: items.length,
      answeredCount: items.filter((item) => answers[item.id]).length,
    };
  });
  return {
    type: dimensions.map(({ dominantLetter }) => dominantLetter).join(''),
    dimensions,
    confidence: confidenceLevel(dimensions.filter(({ isAmbiguous }) => isAmbiguous).length),
  };
}

/** The result as it is sent to the app: each pair with its dominant letter first. */
export const buildMbtiPayload = ({ type, dimensions, confidence }: MbtiScoreResult): MbtiPayload => ({
  mbtiType: type,
  dimensions: dimensions.map(
    ({ highLabel, lowLabel, highPercent, lowPercent, dominantLetter, isAmbiguous }) =>
      dominantLetter === highLabel
        ? { dimension: `${highLabel}/${lowLabel}`, highPercent, lowPercent, isAmbiguous }
        : {
            dimension: `${lowLabel}/${highLabel}`,
            highPercent: lowPercent,
            lowPercent: highPercent,
            isAmbiguous,
          },
  ),
  confidence,
});
