import { reportStorageFull } from '@/lib/storage/storageFull';
import { readText } from '@/lib/storage/storedRecord';
import { isNativeAndroid } from './bridge';
import { holdsEndedSession, noteEndedSession } from './endedSessions';
import { secureStore } from './plugins/secureStore';

/**
 * Where the backend client keeps the session: the phone's secure store on Android, local storage elsewhere. A
 * map in memory caches both, since every request reads the session and the bridge is slow. In the map, null
 * marks a key that is known to be absent.
 */
const authStorageMemory = new Map<string, string | null>();
const authStorageReads = new Map<string, Promise<string | null>>();

// Other tabs also sign in and out and renew the tokens, which outdates this tab's cached values.
if (typeof window !== 'undefined') {
  window.addEventListener('storage', ({ key }) => {
    if (key === null) authStorageMemory.clear();
    else authStorageMemory.delete(key);
  });
}

const usesSecureStore = isNativeAndroid;

let lastPhoneCall: Promise<unknown> = Promise.resolve();

/** A value is read back after it was written, so nothing else may be written in between. */
function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  const result = lastPhoneCall.then(work);
  lastPhoneCall = result.catch(() => {});
  return result;
}

/** The keystore fails on some phones. There, local storage keeps the session. */
async function writeToPhone(key: string, value: string): Promise<void> {
  try {
    await secureStore.set(key, value);
  } catch (error) {
    console.warn('[AuthStorage] Android Keystore write failed, using local storage:', error);
    localStorage.setItem(key, value);
    return;
  }
  localStorage.removeItem(key);
}

async function readFromPhone(key: string): Promise<string | null> {
  // Kept here because the keystore had failed, or by an earlier build. It is newer than what the keystore holds.
  const local = readText(key);
  try {
    if (!local) return await secureStore.get(key);
    await writeToPhone(key, local);
  } catch (error) {
    console.error('[AuthStorage] Android Keystore read/migration failed:', error);
  }
  return local;
}

export const authSessionStorage = {
  async getItem(key: string): Promise<string | null> {
    const known = authStorageMemory.get(key);
    if (known !== undefined) return known;
    const running = authStorageReads.get(key);
    if (running) return running;

    const read = (usesSecureStore() ? inTurn(() => readFromPhone(key)) : Promise.resolve(readText(key))).then(
      (value) => {
        // A write that happened during the read is newer than what the read found.
        const written = authStorageMemory.get(key);
        if (written !== undefined) return written;
        authStorageMemory.set(key, value);
        return value;
      },
    );
    authStorageReads.set(key, read);
    try {
      return await read;
    } finally {
      authStorageReads.delete(key);
    }
  },

  /** A value that can't be written lasts until the page is closed. */
  async setItem(key: string, value: string): Promise<void> {
    if (holdsEndedSession(value)) return;
    try {
      if (usesSecureStore()) await inTurn(() => writeToPhone(key, value));
      else localStorage.setItem(key, value);
    } catch (error) {
      console.warn('[AuthStorage] the session is only kept in memory:', error);
      reportStorageFull();
    }
    // A sign-out during the write has already removed it from the store.
    if (holdsEndedSession(value)) return;
    authStorageMemory.set(key, value);
  },

  async removeItem(key: string): Promise<void> {
    noteEndedSession(readStoredItemSync(key));
    // Cleared in memory first, so that no request carries the old token even if the store fails to remove it.
    authStorageMemory.set(key, null);
    const removeLocal = () => localStorage.removeItem(key);
    if (!usesSecureStore()) return removeLocal();
    await inTurn(async () => {
      removeLocal();
      await secureStore.remove(key);
    });
  },
};

/** The stored text, as far as it is available synchronously. */
export function readStoredItemSync(key: string): string | null {
  const known = authStorageMemory.get(key);
  if (known !== undefined) return known;
  return usesSecureStore() ? null : readText(key);
}
