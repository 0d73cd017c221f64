import { singleFlight } from '@/lib/async/singleFlight';
import { getAuthUid } from '@/platform/storedSession';
import { deleteAccountClips, readMvPreviewClip, writeMvPreviewClip } from './clips';
import { type MvPreviewDescriptor, mvPreviewCacheDescriptor } from './descriptor';

/** Caches the previews of MV clips: an editor plays them repeatedly, and their URLs expire. */

/** The clip from the device's cache, or null. */
export async function getCachedMvPreviewVideo(
  taskId: string,
  sourceUrl: string,
  revision = '',
): Promise<Blob | null> {
  const descriptor = mvPreviewCacheDescriptor(taskId, sourceUrl, revision);
  return descriptor && readMvPreviewClip(descriptor).catch(() => null);
}

function savesData(): boolean {
  const { connection } = navigator as { connection?: { saveData?: boolean; effectiveType?: string } };
  return connection?.saveData === true || /^(?:slow-)?2g$/.test(connection?.effectiveType ?? '');
}

const prefetches = new Map<string, Promise<boolean>>();

/** Downloads the clip into the cache. Returns true if it is there afterwards. */
export async function prefetchMvPreviewVideo(
  taskId: string,
  sourceUrl: string,
  revision = '',
): Promise<boolean> {
  const descriptor = mvPreviewCacheDescriptor(taskId, sourceUrl, revision);
  if (!descriptor || savesData()) return false;
  return singleFlight(prefetches, descriptor.cacheKey, () =>
    fetchClip(descriptor, sourceUrl).catch(() => false),
  );
}

async function fetchClip(descriptor: MvPreviewDescriptor, sourceUrl: string): Promise<boolean> {
  if (await readMvPreviewClip(descriptor)) return true;
  const response = await fetch(sourceUrl, { cache: 'force-cache', credentials: 'omit', mode: 'cors' });
  if (!response.ok) return false;
  const blob = await response.blob();
  if (blob.size === 0 || !blob.type.startsWith('video/')) return false;
  await navigator.storage?.persist?.().catch(() => false);
  // The user may have signed out during the download.
  if (getAuthUid() !== descriptor.accountId) return false;
  return writeMvPreviewClip(descriptor, blob);
}

/** Removes the account's clips. Never rejects, because a failure must not prevent the sign-out. */
export async function clearMvPreviewCacheForAccount(accountId: string): Promise<void> {
  const id = accountId.trim();
  if (id) await deleteAccountClips(id).catch(() => {});
}
