import { isNativePlatform } from '@/platform/bridge';
import { getAppRuntimeInfo } from './runtimeInfo';

/** The running app under the names that the server's visibility rules use. */
export interface VisibilityContext {
  surface: 'app' | 'web';
  appVersion: string | null;
  appBuild: string | null;
}

export async function resolveVisibilityContext(): Promise<VisibilityContext> {
  const { surface, version, build } = await getAppRuntimeInfo();
  return { surface, appVersion: version, appBuild: build };
}

/** Used until the running app is known. */
export const defaultVisibilityContext = (): VisibilityContext => ({
  surface: isNativePlatform() ? 'app' : 'web',
  appVersion: null,
  appBuild: null,
});

/** The context as query parameters, without unknown values. */
export function visibilityQuery({ surface, appVersion, appBuild }: VisibilityContext): URLSearchParams {
  const query = new URLSearchParams({ surface });
  if (appVersion) query.set('app_version', appVersion);
  if (appBuild) query.set('app_build', appBuild);
  return query;
}

/** The context's part of a cache key. */
export const visibilityKeyParts = ({ surface, appVersion, appBuild }: VisibilityContext): string[] => [
  surface,
  appVersion || 'any',
  appBuild || 'any',
];
