import { isNativePlatform } from '@/platform/bridge';
import { openInAppBrowser } from '@/platform/plugins/inAppBrowser';
import { liveUpdate } from '@/platform/plugins/liveUpdate';
import { market } from '@/platform/plugins/market';
import type { AppUpdateInfo, NativeUpdateInfo } from './offers';
import { verifyPublisherSignature } from './publisherSignature';

export const isSha256Hex = (text: string | null): text is string =>
  text !== null && /^[0-9a-f]{64}$/i.test(text.trim());

async function openMarket(url: string, webUrl: string | null): Promise<void> {
  try {
    await market.open({ url, ...(webUrl && { fallbackUrl: webUrl }) });
  } catch (error) {
    console.error('[AppUpdate] open Xiaomi market failed:', error);
    if (!webUrl) throw error;
    await openInAppBrowser(webUrl);
  }
}

/** Opens the place where the newer app can be installed. */
export async function openNativeUpdate(offer: NativeUpdateInfo): Promise<void> {
  const isNative = isNativePlatform();
  if (isNative && offer.channel === 'xiaomi' && offer.storeUrl) {
    await openMarket(offer.storeUrl, offer.storeWebUrl);
    return;
  }
  const target = offer.downloadUrl ?? offer.storeUrl;
  if (!target) return;
  if (isNative) await openInAppBrowser(target);
  else window.location.assign(target);
}

/**
 * Downloads the bundle and switches to it, if its publisher's signature and its checksum are valid and
 * `signal` hasn't been aborted meanwhile.
 */
export async function applyWebBundleUpdate(offer: AppUpdateInfo, signal?: AbortSignal): Promise<void> {
  if (!isNativePlatform() || offer.kind !== 'web' || !offer.downloadUrl) return;
  if (!isSha256Hex(offer.sha256)) {
    console.error('[AppUpdate] 拒绝应用缺少合法 sha256 校验和的热更新包');
    throw new Error('app_update_missing_checksum');
  }
  await verifyPublisherSignature(offer);
  const bundle = await liveUpdate.download({
    version: offer.latestVersion,
    url: offer.downloadUrl,
    // The plugin compares it as text with one in small letters.
    checksum: offer.sha256.trim().toLowerCase(),
  });
  if (!signal?.aborted) await liveUpdate.set({ id: bundle.id });
}
