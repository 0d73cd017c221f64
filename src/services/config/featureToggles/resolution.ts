import { singleFlight } from '@/lib/async/singleFlight';
import { accountScopeId } from '@/platform/storedSession';
import { resolveVisibilityContext, type VisibilityContext, visibilityKeyParts } from '../visibilityContext';
import { DEFAULT_FEATURE_TOGGLES } from './defaults';
import type { FeatureToggle } from './rules';
import { fetchFeatureTogglesFromApi, fetchFeatureTogglesFromTable } from './sources';

export interface FeatureToggleResolution {
  toggles: FeatureToggle[];
  /** The toggles that may open gated pages: the server's list, or none if only the built-in one is known. */
  accessToggles: FeatureToggle[];
  source: 'remote' | 'default';
}

/** The own API's list, else the table's; null if neither can be loaded. */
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

/** Never rejects: falls back to the built-in list. Calls for the same account and app share one load. */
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

/**
 * The server's current list, or an empty one after a failure: for guards, which stay closed when in doubt.
 */
export const fetchRemoteFeatureToggles = async (): Promise<FeatureToggle[]> =>
  (await fetchFeatureTogglesFromApi(await resolveVisibilityContext())) ?? [];
