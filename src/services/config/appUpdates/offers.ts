/*
 * Asks the server for a newer native app or web bundle and turns its loosely typed reply into a
 * typed offer. Both checks read the device first, send what is known about it as a query, and
 * return null unless the reply announces an update and has a usable link. Missing fields become
 * null or a default text, whereas a failed request rejects and reaches the caller. Web offers also
 * carry the publisher's fields, which the signature check later compares with the signed manifest.
 */
import { asText, finiteNumber, type JsonRecord, trimmedText } from '@/lib/values';
import { getCurrentWebBundle, getNativeAppInfo, type NativeAppInfo } from './device';
import { fetchUpdateEndpoint, type UpdateCheckOptions } from './request';

interface Offer {
  /**
   * The device's own channel; the one named in a web reply is kept apart as `targetChannel`.
   */
  channel: string;
  /** The user can't postpone the update. */
  force: boolean;
  title: string;
  message: string;
  /**
   * "new" if the server names no version.
   */
  latestVersion: string;
  downloadUrl: string | null;
  fileSize: number | null;
  sha256: string | null;
}

export interface NativeUpdateInfo extends Offer {
  kind: 'native';
  latestBuild: number | null;
  storeUrl: string | null;
  storeWebUrl: string | null;
}

export interface WebUpdateInfo extends Offer {
  kind: 'web';
  /**
   * Platform, channel and audience as the server states them. The signed manifest must repeat them
   * exactly, so they must not be adapted to the device here.
   */
  targetPlatform: string | null;
  targetChannel: string | null;
  audience: string | null;
  /**
   * Both build limits are inclusive, and null leaves that side open.
   */
  minNativeBuild: number | null;
  maxNativeBuild: number | null;
  rolloutPercent: number | null;
  /** The signed text, unparsed: serialising it again could change it. */
  publisherManifest: string | null;
  publisherSignature: string | null;
  publisherKeyId: string | null;
  publisherAlgorithm: string | null;
}

export type AppUpdateInfo = NativeUpdateInfo | WebUpdateInfo;

/** These stores don't allow an app to replace its own code. */
const STORE_CHANNELS = ['xiaomi', 'google_play', 'app_store', 'testflight'];

const textOrNull = (value: unknown): string | null => asText(value) || null;
/**
 * Converts nothing: 120 passes, but "120" gives null. The signature check compares these values
 * with the manifest's by ===, so a conversion here could make an offer differ from its manifest.
 */
const numberOrNull = (value: unknown): number | null => (typeof value === 'number' ? value : null);
const textOrDefault = (value: unknown, fallback: string): string => trimmedText(value) ?? fallback;

/** The build as a number; null if it isn't numeric. */
export const parseBuildNumber = (build: string | null): number | null => finiteNumber(build);

/**
 * Null values are left out, since `String(null)` would send the text "null". A build of "120" is
 * sent as version_code=120, and one that isn't numeric isn't sent. An entry of `more` replaces a
 * known one of the same name.
 */
function updateQuery(native: NativeAppInfo, more: Record<string, string | null>): URLSearchParams {
  const known: Record<string, unknown> = {
    platform: native.platform,
    channel: native.channel,
    version_code: parseBuildNumber(native.build),
    ...more,
  };
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(known)) if (value !== null) query.set(name, String(value));
  return query;
}

/**
 * Builds the part that both kinds share. Only a literal true forces the update, so "true" or 1
 * leaves it optional. With `||`, an empty first text also gives way to the second field, and after
 * that to the caller's default.
 */
const offerOf = (
  reply: JsonRecord,
  { channel }: NativeAppInfo,
  { title, message }: { title: string; message: string },
) => ({
  channel,
  force: reply.force_update === true,
  title: textOrDefault(reply.update_title || reply.title, title),
  message: textOrDefault(reply.update_message || reply.release_notes, message),
  downloadUrl: textOrNull(reply.download_url),
  fileSize: numberOrNull(reply.file_size),
  sha256: textOrNull(reply.sha256),
});

/** A newer version of the native app, or null. */
export async function checkNativeUpdate(options?: UpdateCheckOptions): Promise<NativeUpdateInfo | null> {
  const native = await getNativeAppInfo();
  if (!native) return null;
  const query = updateQuery(native, { version_name: native.version });
  const reply = await fetchUpdateEndpoint(`/api/app/version?${query}`, options);
  const offer = offerOf(reply, native, { title: '发现新版本', message: '有新的 APP 版本可用。' });
  const storeUrl = textOrNull(reply.store_url);
  // Either a download or a store link is enough, but `storeWebUrl` alone is not.
  if (reply.has_update !== true || !(offer.downloadUrl || storeUrl)) return null;
  return {
    kind: 'native',
    ...offer,
    latestVersion: textOrDefault(reply.latest_version, 'new'),
    latestBuild: numberOrNull(reply.latest_build),
    storeUrl,
    storeWebUrl: textOrNull(reply.store_web_url),
  };
}

/** A newer web bundle for this installed app, or null. */
export async function checkWebBundleUpdate(options?: UpdateCheckOptions): Promise<WebUpdateInfo | null> {
  const native = await getNativeAppInfo();
  // Ends before any bundle request is sent. On iOS this is always the case, because
  // `resolveUpdateChannel` yields only the two store channels there; on Android "china" and
  // "official" go on.
  if (!native || STORE_CHANNELS.includes(native.channel)) return null;
  const { version } = await getCurrentWebBundle();
  const query = updateQuery(native, { bundle_version: version });
  const reply = await fetchUpdateEndpoint(`/api/app/bundle-version?${query}`, options);
  const offer = offerOf(reply, native, { title: '发现 Web 更新', message: '有新的 Web 热更新包可用。' });
  // Unlike a native update, a bundle can't come from a store, so the download link is required.
  if (reply.has_update !== true || !offer.downloadUrl) return null;
  return {
    kind: 'web',
    ...offer,
    latestVersion: textOrDefault(reply.latest_bundle_version || reply.bundle_version, 'new'),
    targetPlatform: textOrNull(reply.platform),
    targetChannel: textOrNull(reply.channel),
    audience: textOrNull(reply.audience),
    minNativeBuild: numberOrNull(reply.min_native_build),
    maxNativeBuild: numberOrNull(reply.max_native_build),
    rolloutPercent: numberOrNull(reply.rollout_percent),
    publisherManifest: textOrNull(reply.publisher_manifest),
    publisherSignature: textOrNull(reply.publisher_signature),
    publisherKeyId: textOrNull(reply.publisher_key_id),
    publisherAlgorithm: textOrNull(reply.publisher_algorithm),
  };
}

/** Offers a newer app before a newer bundle, which may need that app. */
export const checkAppUpdate = async (options?: UpdateCheckOptions): Promise<AppUpdateInfo | null> =>
  (await checkNativeUpdate(options)) ?? (await checkWebBundleUpdate(options));
