import { asList, asRecord, asText, finiteNumber, type JsonRecord } from '@/lib/values';

/** One letter pair of a result, as the profile keeps it. */
export interface MbtiDimension {
  /** Such as "I/E"; the test writes the dominant letter first. */
  dimension: string;
  /** The share of the letter before the slash. */
  highPercent: number;
  lowPercent: number;
  isAmbiguous: boolean;
}

export type MbtiConfidenceLevel = 'high' | 'medium' | 'low';

/** What a test page passes to the app. */
export interface MbtiPayload {
  mbtiType: string;
  dimensions: MbtiDimension[];
  confidence: MbtiConfidenceLevel;
}

export type MbtiProfileFields = { mbti_type: string; mbti_dimensions: MbtiDimension[] };

/** With the time when the test was finished; results that earlier versions have kept on the device lack it. */
export type DatedMbtiResult = MbtiProfileFields & { mbti_tested_at?: string };

export const justTested = (fields: MbtiProfileFields): DatedMbtiResult => ({
  ...fields,
  mbti_tested_at: new Date().toISOString(),
});

/** The left letter wins a tie. */
export const MBTI_DIMENSION_BAR_ROWS = [
  { leftLabel: 'E', rightLabel: 'I', cls: 'mbti-c-ei', resultCls: 'dim-c-ei' },
  { leftLabel: 'N', rightLabel: 'S', cls: 'mbti-c-sn', resultCls: 'dim-c-sn' },
  { leftLabel: 'F', rightLabel: 'T', cls: 'mbti-c-tf', resultCls: 'dim-c-tf' },
  { leftLabel: 'J', rightLabel: 'P', cls: 'mbti-c-jp', resultCls: 'dim-c-jp' },
] as const;

type MbtiPair = (typeof MBTI_DIMENSION_BAR_ROWS)[number];
export type MbtiLetter = MbtiPair['leftLabel' | 'rightLabel'];

export type MbtiDimensionBar = MbtiPair & {
  leftPercent: number;
  rightPercent: number;
  /** Percent from the left end; the marker is nearer to the dominant letter. */
  thumbPos: number;
  dominantLabel: MbtiLetter;
  dominantPercent: number;
  uncertain: boolean;
};

export const MIDPOINT_PERCENT = 50;
const AMBIGUOUS_BAND = { from: 45, to: 55 };

export const isAmbiguousPercent = (percent: number): boolean =>
  percent >= AMBIGUOUS_BAND.from && percent <= AMBIGUOUS_BAND.to;

export function confidenceLevel(ambiguousCount: number): MbtiConfidenceLevel {
  if (ambiguousCount === 0) return 'high';
  return ambiguousCount === 1 ? 'medium' : 'low';
}

/** For the keys of texts. */
export const lowerLetter = (letter: MbtiLetter) => letter.toLowerCase() as Lowercase<MbtiLetter>;

const percentOf = (value: unknown): number => finiteNumber(value) ?? MIDPOINT_PERCENT;

/** Keeps the first entry of each pair. */
function normalizeMbtiDimensions(entries: unknown[]): MbtiDimension[] {
  const byPair = new Map<MbtiPair, MbtiDimension>();
  for (const entry of entries.map(asRecord)) {
    const dimension = asText(entry.dimension).trim();
    const [letter] = dimension.split('/');
    const pair = MBTI_DIMENSION_BAR_ROWS.find(
      ({ leftLabel, rightLabel }) => letter === leftLabel || letter === rightLabel,
    );
    if (!pair || byPair.has(pair)) continue;
    byPair.set(pair, {
      dimension,
      highPercent: percentOf(entry.highPercent),
      lowPercent: percentOf(entry.lowPercent),
      isAmbiguous: Boolean(entry.isAmbiguous),
    });
  }
  return [...byPair.values()];
}

/** Throws for a result that lacks its type or a pair. */
export function toMbtiProfileFields(payload: unknown): MbtiProfileFields {
  const { mbtiType, dimensions } = asRecord(payload);
  const fields = {
    mbti_type: asText(mbtiType),
    mbti_dimensions: normalizeMbtiDimensions(asList(dimensions)),
  };
  if (!fields.mbti_type || fields.mbti_dimensions.length !== MBTI_DIMENSION_BAR_ROWS.length) {
    throw new Error('MBTI 测试结果不完整，请重新完成测试');
  }
  return fields;
}

/** The pair's shares, in the order of its letters. A missing pair counts as 50 to 50. */
export function readPair(dimensions: readonly unknown[], { leftLabel, rightLabel }: MbtiPair) {
  const [inOrder, reversed] = [`${leftLabel}/${rightLabel}`, `${rightLabel}/${leftLabel}`];
  const entry: JsonRecord =
    dimensions.map(asRecord).find(({ dimension }) => dimension === inOrder || dimension === reversed) ?? {};
  const [first, second] = [percentOf(entry.highPercent), percentOf(entry.lowPercent)];
  const isReversed = entry.dimension === reversed;
  return {
    leftPercent: isReversed ? second : first,
    rightPercent: isReversed ? first : second,
    isAmbiguous: Boolean(entry.isAmbiguous),
  };
}

export function buildMbtiDimensionBars(dimensions: unknown): MbtiDimensionBar[] {
  if (!Array.isArray(dimensions)) return [];
  return MBTI_DIMENSION_BAR_ROWS.map((pair) => {
    const { leftPercent, rightPercent } = readPair(dimensions, pair);
    const isLeftDominant = leftPercent >= MIDPOINT_PERCENT;
    return {
      ...pair,
      leftPercent,
      rightPercent,
      thumbPos: isLeftDominant ? 100 - leftPercent : rightPercent,
      dominantLabel: isLeftDominant ? pair.leftLabel : pair.rightLabel,
      dominantPercent: isLeftDominant ? leftPercent : rightPercent,
      uncertain: isAmbiguousPercent(leftPercent),
    };
  });
}
