import { succeeds } from '@/lib/async/succeeds';
import { within } from '@/lib/async/timeLimit';
import { closeLocalDatabases, deleteLocalDatabase, localDatabaseNames } from '@/lib/storage/indexedDb';
import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';
import { isNativeAndroid } from '@/platform/bridge';
import { VesaroMusicPlayer } from '@/platform/plugins/musicPlayer';
import { clearStoredSession } from '@/platform/storedSession';
import { resetThumbnailCache } from '@/services/media/thumbnailCache/reset';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';

/** Set while an account's data are being removed; the next start goes on where this one was cut short. */
const PENDING_KEY = 'vesaro-account-purge-pending';

/** What belongs to the device, not to the account. */
const PURGE_KEEP_KEYS = [
  PENDING_KEY,
  'i18n_lang',
  'vesaro-app-theme',
  'vesaro-theme-v2',
  'vesaro_privacy_consent_v1',
  'vesaro_wechat_share_refs_v1',
  'vesaro_fastest_download_domain',
];

/** The next start waits for what is left to remove: a step that never ends would keep the app closed for good. */
const STEP_LIMIT_MS = 5000;
/** Its songs have to go even when it doesn't answer. */
const PLAYER_STOP_LIMIT_MS = 2000;

const DATABASE_PREFIX = 'vesaro-';
/** Named here too, for web views that can't list their databases. */
const PURGE_DATABASES = [
  'vesaro-voice-cache',
  'vesaro-vault-audio-cache',
  'vesaro-simple-mv-drafts',
  'vesaro-image-result-cache',
  'vesaro-particle-mesh-cache',
  'vesaro-vault-image-cache',
  'vesaro-diary-cache',
  'vesaro-canvas-cache',
  'vesaro-unsent-memos',
  'vesaro-mv-video-preview',
  'vesaro-account-query-cache',
];

function clearWebStorageExceptKept(): void {
  for (const key of Object.keys(localStorage)) {
    if (!PURGE_KEEP_KEYS.includes(key)) removeStored(key);
  }
  sessionStorage.clear();
}

async function listPurgeDatabases(authUid?: string): Promise<string[]> {
  const ofAccount = authUid ? [`vesaro-music-cache-${authUid}`, `vesaro-music-cover-cache-${authUid}`] : [];
  const found = (await localDatabaseNames()).filter((name) => name.startsWith(DATABASE_PREFIX));
  return [...new Set([...PURGE_DATABASES, ...ofAccount, ...found])];
}

async function deletePurgeDatabases(authUid?: string): Promise<boolean> {
  if (typeof indexedDB === 'undefined') return true;
  const names = await listPurgeDatabases(authUid);
  const deleted = await Promise.all(names.map((name) => deleteLocalDatabase(name)));
  return deleted.every(Boolean);
}

async function clearCacheStorage(): Promise<boolean> {
  if (typeof caches === 'undefined') return true;
  const deleted = await Promise.all((await caches.keys()).map((name) => caches.delete(name)));
  return deleted.every(Boolean);
}

async function stopNativePlayerAndClearCache(): Promise<boolean> {
  if (!isNativeAndroid()) return true;
  const stopped = await within(PLAYER_STOP_LIMIT_MS, succeeds(VesaroMusicPlayer.stop()), () => false);
  const cleared = await succeeds(VesaroMusicPlayer.clearAudioCache());
  return stopped && cleared;
}

/**
 * Removes all that an account left on this device. False when something could not be removed; the next start
 * tries again then.
 */
export async function purgeLocalAccountData(authUid?: string): Promise<boolean> {
  writeText(PENDING_KEY, '1');
  try {
    clearWebStorageExceptKept();
  } catch {
    // Blocked web storage holds nothing either.
  }
  resetThumbnailCache();
  invalidateMusicLibraryCache();
  // Open connections of this page would keep the databases from being deleted; the deletions wait for them.
  void closeLocalDatabases();
  const results = await Promise.all(
    [
      deletePurgeDatabases(authUid),
      clearCacheStorage(),
      stopNativePlayerAndClearCache(),
      succeeds(clearStoredSession()),
    ].map((step) => within(STEP_LIMIT_MS, step, () => false).catch(() => false)),
  );
  const isComplete = results.every(Boolean);
  if (isComplete) removeStored(PENDING_KEY);
  return isComplete;
}

/** Finishes an interrupted purge; to be awaited before anything opens the account's data again. */
export async function resumePendingPurge(): Promise<void> {
  if (readText(PENDING_KEY) === '1') await purgeLocalAccountData();
}
