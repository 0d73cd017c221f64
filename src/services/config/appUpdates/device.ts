/*
 * Describes the running installation to the update checks and tells the shell that the current
 * bundle works. The platform is determined first: outside a native shell no plugin is called, and
 * the answers are null or have null fields. A failing plugin call is logged and doesn't reach the
 * caller, who sees null for what is unknown. The combined record stops at the native part in a
 * browser and otherwise adds the bundle's version and id.
 */
import { isRecord } from '@/lib/values';
import { normalizeVersionText } from '@/lib/versions';
import { isAndroid, isIos, isNativePlatform } from '@/platform/bridge';
import { installedAppInfo } from '@/platform/plugins/appInfo';
import { liveUpdate } from '@/platform/plugins/liveUpdate';
import { DISTRIBUTION_CHANNEL } from '@/platform/settings';

export type UpdatePlatform = 'android' | 'ios';

export interface NativeAppInfo {
  platform: UpdatePlatform;
  /** Through which store or site this build is distributed; it decides which updates are offered. */
  channel: string;
  version: string | null;
  build: string | null;
}

/** The web bundle that the shell shows. */
export interface WebBundleInfo {
  version: string | null;
  id: string | null;
}

export interface AppVersionInfo extends NativeAppInfo {
  webBundleVersion: string | null;
  webBundleId: string | null;
}

/** The bundle that came with the installed app. */
const SHIPPED_BUNDLE = 'builtin';

/**
 * Reduces the setting to a channel that fits the platform. On iOS " TestFlight " gives
 * "testflight" and anything else, even "xiaomi", gives "app_store"; on Android an unlisted or
 * empty setting becomes "official".
 */
export function resolveUpdateChannel(platform: UpdatePlatform, setting = DISTRIBUTION_CHANNEL): string {
  const channel = setting.trim().toLowerCase();
  if (platform === 'ios') return channel === 'testflight' ? 'testflight' : 'app_store';
  return ['xiaomi', 'google_play', 'china'].includes(channel) ? channel : 'official';
}

function updatePlatform(): UpdatePlatform | null {
  if (!isNativePlatform()) return null;
  if (isAndroid()) return 'android';
  return isIos() ? 'ios' : null;
}

/** Null in a browser. */
export async function getNativeAppInfo(): Promise<NativeAppInfo | null> {
  const platform = updatePlatform();
  if (!platform) return null;
  const channel = resolveUpdateChannel(platform);
  try {
    const { version, build } = await installedAppInfo();
    return { platform, channel, version: normalizeVersionText(version), build: normalizeVersionText(build) };
  } catch (error) {
    console.error('[AppUpdate] native app info failed:', error);
    // Platform and channel don't depend on the plugin, so they survive its failure, and an update
    // check can still be sent without a version.
    return { platform, channel, version: null, build: null };
  }
}

export async function getCurrentWebBundle(): Promise<WebBundleInfo> {
  if (!isNativePlatform()) return { version: null, id: null };
  try {
    const answer: unknown = await liveUpdate.current();
    const bundle = isRecord(answer) && isRecord(answer.bundle) ? answer.bundle : null;
    const id = normalizeVersionText(bundle?.id);
    // An answer without a bundle record is treated like the shipped bundle. In both cases the
    // version is null, and only the id distinguishes this from the failure below, where the id is
    // null as well.
    if (!bundle || id === SHIPPED_BUNDLE) return { version: null, id: SHIPPED_BUNDLE };
    return { version: normalizeVersionText(bundle.version), id };
  } catch (error) {
    console.error('[AppUpdate] current web bundle failed:', error);
    return { version: null, id: null };
  }
}

/** For the about sheet; null in a browser. */
export async function getAppVersionInfo(): Promise<AppVersionInfo | null> {
  const native = await getNativeAppInfo();
  if (!native) return null;
  const { version, id } = await getCurrentWebBundle();
  return { ...native, webBundleVersion: version, webBundleId: id };
}

/**
 * Confirms that this bundle has started successfully. Without that, the shell returns to the previous one.
 */
export async function markAppReady(): Promise<void> {
  if (!isNativePlatform()) return;
  try {
    await liveUpdate.notifyAppReady();
  } catch (error) {
    console.error('[AppUpdate] notifyAppReady failed:', error);
  }
}
