import { within } from '@/lib/async/timeLimit';
import type { MbtiProfileFields } from '@/services/insight/model/mbtiDimensions';
import { pendingMbtiResult } from '@/services/insight/model/pendingMbtiResult';

/** Nobody waits for this. */
const BACKGROUND_LIMIT_MS = 60_000;

/** What the account's profile holds; each of the two steps may take `limitMs`. Null when nobody is signed in. */
export async function fetchAccountResult(limitMs: number): Promise<Partial<MbtiProfileFields> | null> {
  const capped = <Value>(task: PromiseLike<Value>): Promise<Value> =>
    within(limitMs, Promise.resolve(task), () => {
      throw new Error('timeout');
    });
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
  return data;
}

/**
 * Adds the account's present result to the one that waits on the device: until that is saved, another device may
 * save a newer one, which the app must not replace.
 */
export async function noteReplacedResult(): Promise<void> {
  const pending = pendingMbtiResult.read();
  if (!pending?.auth_id || pending.replaced) return;
  const replaced = await fetchAccountResult(BACKGROUND_LIMIT_MS).catch(() => null);
  const isSame = JSON.stringify(pendingMbtiResult.read()) === JSON.stringify(pending);
  if (replaced && isSame) pendingMbtiResult.write({ ...pending, replaced });
}
