import { SecureStoragePlugin } from 'capacitor-secure-storage-plugin';

/** The keystore-backed store of the phone. The plugin rejects for an unknown key; here that gives null. */
export const secureStore = {
  async get(key: string): Promise<string | null> {
    try {
      return (await SecureStoragePlugin.get({ key })).value;
    } catch (error) {
      if (await isAbsent(key)) return null;
      throw error;
    }
  },
  async set(key: string, value: string): Promise<void> {
    await SecureStoragePlugin.set({ key, value });
  },
  async remove(key: string): Promise<void> {
    try {
      await SecureStoragePlugin.remove({ key });
    } catch (error) {
      if (!(await isAbsent(key))) throw error;
    }
  },
};

async function isAbsent(key: string): Promise<boolean> {
  return !(await SecureStoragePlugin.keys()).value.includes(key);
}
