import { SecureStoragePlugin } from 'capacitor-secure-storage-plugin';

const isMissing = (error: unknown): boolean =>
  error instanceof Error && error.message.includes('does not exist');

async function get(key: string): Promise<string | null> {
  try {
    return (await SecureStoragePlugin.get({ key })).value || null;
  } catch (error) {
    // Also the answer for a value that was encrypted on another phone.
    if (isMissing(error)) return null;
    throw error;
  }
}

/** The keystore-backed store of the phone. */
export const secureStore = {
  get,

  async set(key: string, value: string): Promise<void> {
    await SecureStoragePlugin.set({ key, value });
    // On phones whose keystore fails, the plugin reports success all the same.
    if ((await get(key)) !== value) throw new Error('The keystore has not kept the value');
  },

  async remove(key: string): Promise<void> {
    // A value that can't be decrypted can only be removed after it was replaced.
    await SecureStoragePlugin.set({ key, value: '' });
    await SecureStoragePlugin.remove({ key }).catch((error) => {
      if (!isMissing(error)) throw error;
    });
  },
};
