import { withTimeout } from '@/lib/async/timeLimit';
import { asList, isRecord } from '@/lib/values';
import { anonBackendClient } from '@/platform/backendClient';
import { getOptionalAccessToken } from '@/services/api/accessTokens';
import { apiRequest } from '@/services/api/apiRequest';
import { strictReplyBody } from '@/services/api/replies';
import { START_CALL_LIMIT_MS } from '../startCalls';
import { type VisibilityContext, visibilityQuery } from '../visibilityContext';
import type { FeatureToggle } from './rules';

/** The own API's list for this app and account, which may be empty; null if it can't be loaded. */
export async function fetchFeatureTogglesFromApi(
  context: VisibilityContext,
): Promise<FeatureToggle[] | null> {
  try {
    // Visitors have toggles too.
    const token = await getOptionalAccessToken();
    const query = visibilityQuery(context);
    query.set('project', 'app');
    const response = await apiRequest(
      `/api/feature-toggles?${query}`,
      {},
      { token, timeZone: true, timeoutMs: START_CALL_LIMIT_MS },
    );
    if (!response.ok) throw new Error(`feature_toggles_${response.status}`);
    const { data } = await strictReplyBody(response);
    return asList(data).filter(isRecord) as unknown as FeatureToggle[];
  } catch (error) {
    console.error('[FeatureToggles] 接口查询失败，改读数据表:', error);
    return null;
  }
}

/** The operators' table itself; null when it can't be read or has nothing for this surface. */
export async function fetchFeatureTogglesFromTable({
  surface,
}: VisibilityContext): Promise<FeatureToggle[] | null> {
  try {
    const { data, error } = await withTimeout(START_CALL_LIMIT_MS, null, async (signal) =>
      anonBackendClient
        .from('feature_toggles')
        .select('*')
        .in('platform', ['app', 'all'])
        .order('sort_order', { ascending: true })
        // The client would retry for another seven seconds, and the navigation waits for this.
        .retry(false)
        .abortSignal(signal),
    );
    if (error) {
      const { message, details, hint, code } = error;
      console.error('[FeatureToggles] 数据表查询失败:', { message, details, hint, code });
      return null;
    }
    const shown = (data as FeatureToggle[]).filter(
      (toggle) => (surface === 'app' ? toggle.show_on_app : toggle.show_on_web) !== false,
    );
    console.info(
      '[FeatureToggles] 获取到',
      shown.length,
      '条开关配置:',
      shown.map((toggle) => `${toggle.module_key}=${toggle.is_enabled}`).join(', '),
    );
    return shown.length > 0 ? shown : null;
  } catch (error) {
    console.error('[FeatureToggles] 获取异常:', error);
    return null;
  }
}
