import { singleFlight } from '@/lib/async/singleFlight';
import { accountScopeId } from '@/platform/storedSession';
import { resolveVisibilityContext, type VisibilityContext, visibilityKeyParts } from '../visibilityContext';
import { DEFAULT_FEATURE_TOGGLES } from './defaults';
import type { FeatureToggle } from './rules';
import { fetchFeatureTogglesFromApi, fetchFeatureTogglesFromTable } from './sources';

export interface FeatureToggleResolution {
  toggles: FeatureToggle[];
  /** May open gated pages: the server's list, or nothing when only the built-in one is known. */
  accessToggles: FeatureToggle[];
  source: 'remote' | 'default';
}

/** The own API's list, else the table's; null when neither can be had. */
export const fetchListedToggles = async (context: VisibilityContext): Promise<FeatureToggle[] | null> =>
  (await fetchFeatureTogglesFromApi(context)) ?? (await fetchFeatureTogglesFromTable(context));

async function resolveFresh(context: VisibilityContext): Promise<FeatureToggleResolution> {
  const toggles = await fetchListedToggles(context);
  if (toggles) return { toggles, accessToggles: toggles, source: 'remote' };
  console.warn('[FeatureToggles] 降级使用内置默认配置');
  return { toggles: [...DEFAULT_FEATURE_TOGGLES], accessToggles: [], source: 'default' };
}

const featureTogglesRequestKey = (context: VisibilityContext, scope: string): string =>
  [scope, ...visibilityKeyParts(context)].join(':');

const running = new Map<string, Promise<FeatureToggleResolution>>();

/** Never fails: without a server the built-in list serves. Calls for the same account and app share one load. */
export async function resolveFeatureToggles(
  givenContext?: VisibilityContext,
  scope = accountScopeId(),
): Promise<FeatureToggleResolution> {
  const context = givenContext ?? (await resolveVisibilityContext());
  return singleFlight(running, featureTogglesRequestKey(context, scope), () => resolveFresh(context));
}

export const fetchFeatureToggles = async (
  context?: VisibilityContext,
  scope?: string,
): Promise<FeatureToggle[]> => (await resolveFeatureToggles(context, scope)).toggles;

/** What the server says now, or nothing: for guards, which stay closed on any doubt. */
export const fetchRemoteFeatureToggles = async (): Promise<FeatureToggle[]> =>
  (await fetchFeatureTogglesFromApi(await resolveVisibilityContext())) ?? [];
