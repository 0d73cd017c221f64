import { withTimeout } from '@/lib/async/timeLimit';
import { backendClient } from '@/platform/backendClient';
import { START_CALL_LIMIT_MS } from '../startCalls';

const TABLE = 'discover_module_user_preferences';

export interface DiscoverModulePreference {
  module_key: string;
  is_pinned: boolean;
  custom_sort_order: number | null;
  /** ISO-8601. */
  pinned_at: string | null;
}

/** Rejects with the backend's error. */
export async function readDiscoverModulePreferences(profileId: string): Promise<DiscoverModulePreference[]> {
  const { data } = await withTimeout(START_CALL_LIMIT_MS, null, async (signal) =>
    backendClient
      .from(TABLE)
      .select('module_key, is_pinned, custom_sort_order, pinned_at')
      .eq('user_id', profileId)
      // No retries, because the modules aren't shown before this request has ended.
      .retry(false)
      .abortSignal(signal)
      .throwOnError(),
  );
  return data;
}

/** At most one module is pinned; null unpins it. Rejects with the backend's error. */
export async function setPinnedDiscoverModule(profileId: string, moduleKey: string | null): Promise<void> {
  await backendClient
    .from(TABLE)
    .update({ is_pinned: false, pinned_at: null })
    .eq('user_id', profileId)
    .eq('is_pinned', true)
    .throwOnError();
  if (!moduleKey) return;
  await backendClient
    .from(TABLE)
    .upsert(
      {
        user_id: profileId,
        module_key: moduleKey,
        is_pinned: true,
        pinned_at: new Date().toISOString(),
      },
      { onConflict: 'user_id,module_key' },
    )
    .throwOnError();
}
