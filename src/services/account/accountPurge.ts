import { succeeds } from '@/lib/async/succeeds';
import { within } from '@/lib/async/timeLimit';
import {
  clearLocalDatabase,
  closeLocalDatabases,
  deleteLocalDatabase,
  localDatabaseNames,
} from '@/lib/storage/indexedDb';
import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';
import { asRecord, parseJson } from '@/lib/values';
import { isNativeAndroid } from '@/platform/bridge';
import { VesaroMusicPlayer } from '@/platform/plugins/musicPlayer';
import { SESSION_STORAGE_KEY } from '@/platform/sessionShapes';
import { clearStoredSession, getAuthUid, readStoredSession } from '@/platform/storedSession';
import { resetThumbnailCache } from '@/services/media/thumbnailCache/reset';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import { keysOfOthersWork } from './localWork';
import { PENDING_PURGE_KEY } from './pendingPurge';

/** Data on the device are stored under one of these ids. */
interface DeletedAccount {
  authUid: string | null;
  profileId?: string | null;
}

interface PendingPurge extends DeletedAccount {
  /** Names of databases and of `STEPS` that couldn't be removed. Missing until everything was tried. */
  left?: string[];
}

const UUIDS = /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g;

/** Whether something on the device is named after an account other than the deleted one. */
function isOthers(name: string, { authUid, profileId }: DeletedAccount): boolean {
  const ids = name.match(UUIDS) ?? [];
  return authUid !== null && ids.length > 0 && !ids.some((id) => id === authUid || id === profileId);
}

/** Somebody may sign in before the app knows that the account is gone. */
function hasSuccessor({ authUid }: DeletedAccount): boolean {
  const current = getAuthUid();
  return authUid !== null && current !== null && current !== authUid;
}

/** What belongs to the device, not to the account. */
const PURGE_KEEP_KEYS = [
  PENDING_PURGE_KEY,
  'i18n_lang',
  'vesaro-app-theme',
  'vesaro-theme-v2',
  'vesaro_privacy_consent_v1',
  'vesaro_wechat_share_refs_v1',
  'vesaro_fastest_download_domain',
];

/** The next start waits for the removal: without a limit, a step that hangs would keep the app from ever opening. */
const STEP_LIMIT_MS = 5000;
/** The cached songs must be deleted even if the player doesn't answer. */
const PLAYER_STOP_LIMIT_MS = 2000;

const DATABASE_PREFIX = 'vesaro-';
/** All accounts keep records here, under their own ids or those that their records in local storage mention. */
const SHARED_DATABASES = [
  'vesaro-voice-cache',
  'vesaro-simple-mv-drafts',
  'vesaro-diary-cache',
  'vesaro-canvas-cache',
  'vesaro-picked-images',
  'vesaro-unsent-memos',
  'vesaro-player-queues',
];
/** Listed here for web views that can't list their databases. */
const PURGE_DATABASES = [
  ...SHARED_DATABASES,
  'vesaro-vault-audio-cache',
  'vesaro-image-result-cache',
  'vesaro-particle-mesh-cache',
  'vesaro-vault-image-cache',
  'vesaro-mv-video-preview',
  'vesaro-account-query-cache',
];

function clearWebStorageExceptKept(deleted: DeletedAccount): void {
  const kept = [...PURGE_KEEP_KEYS, ...keysOfOthersWork(deleted.authUid)];
  if (hasSuccessor(deleted)) kept.push(SESSION_STORAGE_KEY);
  for (const key of Object.keys(localStorage)) {
    if (!kept.includes(key) && !isOthers(key, deleted)) removeStored(key);
  }
  sessionStorage.clear();
}

/** The ids of the other accounts, and of whatever their records mention. */
function idsOfOthers({ authUid, profileId }: DeletedAccount): Set<string> {
  const ids = new Set(JSON.stringify({ ...localStorage }).match(UUIDS));
  for (const id of [authUid, profileId]) ids.delete(id ?? '');
  return ids;
}

async function listPurgeDatabases(deleted: DeletedAccount): Promise<string[]> {
  const { authUid } = deleted;
  if (typeof indexedDB === 'undefined') return [];
  const ofAccount = authUid ? [`vesaro-music-cache-${authUid}`, `vesaro-music-cover-cache-${authUid}`] : [];
  const found = (await localDatabaseNames()).filter(
    (name) => name.startsWith(DATABASE_PREFIX) && !isOthers(name, deleted),
  );
  return [...new Set([...PURGE_DATABASES, ...ofAccount, ...found])];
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

const STEPS: Record<string, (deleted: DeletedAccount) => Promise<boolean>> = {
  caches: clearCacheStorage,
  player: stopNativePlayerAndClearCache,
  session: async (deleted) => hasSuccessor(deleted) || succeeds(clearStoredSession()),
};
/** These contain only data that can be downloaded again. */
const CACHE_STEPS = ['caches', 'player'];

/** Returns false when something could not be removed. It is left to the next start, together with `kept`. */
async function remove(names: string[], deleted: DeletedAccount, kept: string[] = []): Promise<boolean> {
  const others = idsOfOthers(deleted);
  const isOfOthers = (key: string) => (key.match(UUIDS) ?? []).some((id) => others.has(id));
  const removed = await Promise.all(
    names.map((name) => {
      const step =
        STEPS[name]?.(deleted) ??
        (SHARED_DATABASES.includes(name) ? clearLocalDatabase(name, isOfOthers) : deleteLocalDatabase(name));
      return within(STEP_LIMIT_MS, step, () => false).catch(() => false);
    }),
  );
  const left = [...names.filter((_, index) => !removed[index]), ...kept];
  if (left.length > 0)
    writeText(PENDING_PURGE_KEY, JSON.stringify({ ...deleted, left } satisfies PendingPurge));
  else removeStored(PENDING_PURGE_KEY);
  return left.length === 0;
}

/**
 * Removes all that an account left on this device, and nothing that is stored under another account's id. False when
 * something could not be removed; the next start tries that again.
 */
export async function purgeLocalAccountData(
  authUid = getAuthUid(),
  profileId?: string | null,
): Promise<boolean> {
  const deleted: DeletedAccount = { authUid, profileId };
  writeText(PENDING_PURGE_KEY, JSON.stringify(deleted satisfies PendingPurge));
  try {
    clearWebStorageExceptKept(deleted);
  } catch {
    // If web storage is blocked, it contains nothing to remove.
  }
  resetThumbnailCache();
  invalidateMusicLibraryCache();
  // The deletion of a database waits until this page's connections to it are closed.
  void closeLocalDatabases();
  return remove([...Object.keys(STEPS), ...(await listPurgeDatabases(deleted))], deleted);
}

/** Finishes an interrupted purge; to be awaited before anything opens the account's data again. */
export async function resumePendingPurge(): Promise<void> {
  const text = readText(PENDING_PURGE_KEY);
  if (text === null) return;
  const { authUid = null, profileId, left } = asRecord(parseJson(text)) as Partial<PendingPurge>;
  await readStoredSession();
  if (!left) {
    await purgeLocalAccountData(authUid ?? getAuthUid(), profileId);
    return;
  }
  const current = getAuthUid();
  // Another user may have signed in since then, whose data are in the same databases.
  const isOfPurged = (name: string) =>
    !current ||
    current === authUid ||
    CACHE_STEPS.includes(name) ||
    Boolean(authUid && name.includes(authUid));
  await remove(
    left.filter(isOfPurged),
    { authUid, profileId },
    left.filter((name) => !isOfPurged(name)),
  );
}
