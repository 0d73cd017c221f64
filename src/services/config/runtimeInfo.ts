/*
 * Finds out whether the app runs natively or in a browser, and which version is installed. The
 * promise itself is kept, so callers that ask at the same time share one read.
 */
import { normalizeVersionText } from '@/lib/versions';
import { isNativePlatform } from '@/platform/bridge';
import { installedAppInfo } from '@/platform/plugins/appInfo';

export interface AppRuntimeInfo {
  surface: 'app' | 'web';
  version: string | null;
  build: string | null;
}

async function readRuntimeInfo(): Promise<AppRuntimeInfo> {
  if (!isNativePlatform()) return { surface: 'web', version: null, build: null };
  try {
    const { version, build } = await installedAppInfo();
    return { surface: 'app', version: normalizeVersionText(version), build: normalizeVersionText(build) };
  } catch (error) {
    console.error('[AppRuntimeInfo] Failed to load native app info:', error);
    // The surface stays "app" even if the plugin fails; only the version and build become unknown.
    // As the error is caught, this result is kept until a reload too.
    return { surface: 'app', version: null, build: null };
  }
}

let runtimeInfo: Promise<AppRuntimeInfo> | null = null;

/**
 * The running app's version and build. Read only once, since they can't change before the page is reloaded.
 */
export function getAppRuntimeInfo(): Promise<AppRuntimeInfo> {
  runtimeInfo ??= readRuntimeInfo();
  return runtimeInfo;
}
