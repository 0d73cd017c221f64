/*
 * Loads the discover modules and keeps the last non-empty list in storage for times when the
 * server fails. Without an access token no request is made and only the stored list can be
 * returned. With one the server is asked on each call, and storage is read only after an error.
 * Context and scope together form the storage key, so a list is found again only with the same
 * pair.
 */
import { storedRecord } from '@/lib/storage/storedRecord';
import { asList, finiteNumber, isRecord } from '@/lib/values';
import { getOptionalAccessToken } from '@/services/api/accessTokens';
import { apiRequest } from '@/services/api/apiRequest';
import { strictReplyBody } from '@/services/api/replies';
import { START_CALL_LIMIT_MS } from '../startCalls';
import { type VisibilityContext, visibilityKeyParts, visibilityQuery } from '../visibilityContext';
import { type DiscoverModuleConfig, normalizeDiscoverModule } from './config';

/**
 * The limit is inclusive: a list exactly five minutes old is still used.
 */
const USABLE_MS = 300_000;

const discoverModulesCacheKey = (context: VisibilityContext, scope: string): string =>
  ['vesaro_discover_modules', scope, ...visibilityKeyParts(context)].join('_');

/**
 * Stored modules are normalised again, since an entry may lack fields that the code now expects.
 * An unreadable timestamp becomes 0, which makes the list count as expired.
 */
const stored = (context: VisibilityContext, scope: string) =>
  storedRecord<{ modules: DiscoverModuleConfig[]; timestamp: number }>(
    discoverModulesCacheKey(context, scope),
    (parsed) =>
      isRecord(parsed) && Array.isArray(parsed.modules)
        ? {
            modules: parsed.modules.map(normalizeDiscoverModule),
            timestamp: finiteNumber(parsed.timestamp) ?? 0,
          }
        : null,
  );

export function readDiscoverModulesCache(
  context: VisibilityContext,
  scope: string,
): DiscoverModuleConfig[] | null {
  const entry = stored(context, scope).read();
  return entry && Date.now() - entry.timestamp <= USABLE_MS ? entry.modules : null;
}

function saveDiscoverModulesCache(
  context: VisibilityContext,
  modules: DiscoverModuleConfig[],
  scope: string,
): void {
  stored(context, scope).write({ modules, timestamp: Date.now() });
}

async function requestModules(context: VisibilityContext): Promise<DiscoverModuleConfig[]> {
  const response = await apiRequest(
    `/api/discover/modules?${visibilityQuery(context)}`,
    {},
    { timeoutMs: START_CALL_LIMIT_MS },
  );
  // Must throw, because `fetchDiscoverModules` turns to the stored list only on an exception.
  if (!response.ok) throw new Error(`discover_modules_${response.status}`);
  return asList((await strictReplyBody(response)).data).map(normalizeDiscoverModule);
}

/** If the server doesn't answer, returns the last list for a few minutes; null without one. */
export async function fetchDiscoverModules(
  context: VisibilityContext,
  scope = 'anonymous',
): Promise<DiscoverModuleConfig[] | null> {
  try {
    if (!(await getOptionalAccessToken())) return readDiscoverModulesCache(context, scope);
    const modules = await requestModules(context);
    // An empty reply is returned but not saved, so it doesn't overwrite the list kept for a later
    // failure.
    if (modules.length > 0) saveDiscoverModulesCache(context, modules, scope);
    return modules;
  } catch (error) {
    console.error('[DiscoverModules] Failed to load module configs:', error);
    return readDiscoverModulesCache(context, scope);
  }
}
