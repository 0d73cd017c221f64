/*
 * Keeps the last feature toggles in storage so that a screen can start with them at once. If an
 * entry exists, the caller gets it and an unawaited refresh stores a newer list for the next call;
 * otherwise the caller waits for the request. Age doesn't prevent use and is only logged.
 */
import { storedRecord } from '@/lib/storage/storedRecord';
import { finiteNumber, isRecord } from '@/lib/values';
import { accountScopeId } from '@/platform/storedSession';
import { resolveVisibilityContext, type VisibilityContext, visibilityKeyParts } from '../visibilityContext';
import { fetchFeatureToggles, fetchListedToggles } from './resolution';
import type { FeatureToggle } from './rules';

const SOFT_EXPIRY_MS = 300_000;

const featureTogglesCacheKey = (context: VisibilityContext, scope: string): string =>
  ['vesaro_feature_toggles_app', scope, ...visibilityKeyParts(context)].join('_');

/**
 * Entries that are no records are dropped, but their fields aren't checked, hence the cast.
 */
const stored = (context: VisibilityContext, scope: string) =>
  storedRecord<{ toggles: FeatureToggle[]; timestamp: number }>(
    featureTogglesCacheKey(context, scope),
    (parsed) =>
      isRecord(parsed) && Array.isArray(parsed.toggles)
        ? {
            toggles: parsed.toggles.filter(isRecord) as unknown as FeatureToggle[],
            timestamp: finiteNumber(parsed.timestamp) ?? 0,
          }
        : null,
  );

/** An expired list is returned, too, because its callers refresh it in the background. */
export function readFeatureTogglesCache(context: VisibilityContext, scope: string): FeatureToggle[] | null {
  const entry = stored(context, scope).read();
  if (!entry) return null;
  if (Date.now() - entry.timestamp > SOFT_EXPIRY_MS) {
    console.info('[FeatureToggles] 缓存已过期，使用软过期兜底 + 后台刷新');
  }
  return entry.toggles;
}

function saveFeatureTogglesCache(context: VisibilityContext, toggles: FeatureToggle[], scope: string): void {
  // A failed write is only logged, so the caller still gets its toggles.
  if (!stored(context, scope).write({ toggles, timestamp: Date.now() })) {
    console.error('[FeatureToggles] 缓存失败:', toggles.length);
  }
}

async function refreshCache(context: VisibilityContext, scope: string): Promise<void> {
  const toggles = await fetchListedToggles(context);
  // Null leaves the stored list as it is. An empty list is truthy and does replace it, unlike in
  // the first load below.
  if (toggles) saveFeatureTogglesCache(context, toggles, scope);
}

/** For screens that only hide optional elements: the stored list at once, refreshed in the background. */
export async function loadFeatureTogglesCached(): Promise<FeatureToggle[]> {
  const context = await resolveVisibilityContext();
  // Read once, so that reading and saving use the same key even if the account changes during the
  // request.
  const scope = accountScopeId();
  const kept = readFeatureTogglesCache(context, scope);
  // An empty stored list counts as kept, too, and is returned without waiting.
  if (kept) {
    void refreshCache(context, scope);
    return kept;
  }
  const toggles = await fetchFeatureToggles(context, scope);
  if (toggles.length > 0) saveFeatureTogglesCache(context, toggles, scope);
  return toggles;
}
