import { within } from '@/lib/async/timeLimit';
import { asList, asRecord, asText } from '@/lib/values';
import { MBTI_DIMENSION_BAR_ROWS, MIDPOINT_PERCENT, readPair } from '@/services/insight/model/mbtiDimensions';
import type { MbtiResultRow, ShownResult } from '../shared/resultView';

const FETCH_TIMEOUT_MS = 5000;

/** Puts the dominant letter on the left, and keeps the ambiguity flag as stored. */
function normalizeDimensionsForRender(dimensions: unknown): MbtiResultRow[] {
  return MBTI_DIMENSION_BAR_ROWS.map((pair) => {
    const { leftLabel, rightLabel } = pair;
    const { leftPercent, rightPercent, isAmbiguous } = readPair(asList(dimensions), pair);
    return leftPercent >= MIDPOINT_PERCENT
      ? {
          highLabel: leftLabel,
          lowLabel: rightLabel,
          highPercent: leftPercent,
          lowPercent: rightPercent,
          isAmbiguous,
        }
      : {
          highLabel: rightLabel,
          lowLabel: leftLabel,
          highPercent: rightPercent,
          lowPercent: leftPercent,
          isAmbiguous,
        };
  });
}

export const LOCAL_DEMO: ShownResult = {
  type: 'ESTP',
  isExample: true,
  dimensions: normalizeDimensionsForRender([
    { dimension: 'E/I', highPercent: 68, lowPercent: 32 },
    { dimension: 'S/N', highPercent: 72, lowPercent: 28 },
    { dimension: 'T/F', highPercent: 61, lowPercent: 39 },
    { dimension: 'J/P', highPercent: 43, lowPercent: 57, isAmbiguous: true },
  ]),
};

const toResult = (type: unknown, dimensions: unknown): ShownResult | null =>
  asText(type) ? { type: asText(type), dimensions: normalizeDimensionsForRender(dimensions) } : null;

export function resultFromUrl(data: string | null): ShownResult | null {
  if (!data) return null;
  try {
    const { mbtiType, dimensions } = asRecord(JSON.parse(data));
    return Array.isArray(dimensions) ? toResult(mbtiType, dimensions) : null;
  } catch (error) {
    console.error('URL数据解析失败', error);
    return null;
  }
}

const capped = <Value>(task: PromiseLike<Value>): Promise<Value> =>
  within(FETCH_TIMEOUT_MS, Promise.resolve(task), () => {
    throw new Error('timeout');
  });

/** Null when nobody is signed in, or the account has no result. */
export async function resultFromAccount(): Promise<ShownResult | null> {
  const { createBackendClient } = await import('@/platform/backendClientFactory');
  const client = createBackendClient();
  const { session } = (await capped(client.auth.getSession())).data;
  if (!session) return null;
  const { data, error } = await capped(
    client
      .from('user_profiles')
      .select('mbti_type, mbti_dimensions')
      .eq('auth_id', session.user.id)
      .maybeSingle(),
  );
  if (error) throw error;
  return toResult(data?.mbti_type, data?.mbti_dimensions);
}
