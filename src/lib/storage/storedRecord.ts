import { parseJson } from '../values';

/**
 * Small records in web storage. Storage can be full, blocked or edited by hand, so reading never throws, and
 * writing returns whether it worked.
 */
export function readText(key: string, storage: () => Storage = () => localStorage): string | null {
  try {
    return storage().getItem(key);
  } catch {
    return null;
  }
}

export function writeText(key: string, text: string, storage: () => Storage = () => localStorage): boolean {
  try {
    storage().setItem(key, text);
    return true;
  } catch {
    return false;
  }
}

export function removeStored(key: string, storage: () => Storage = () => localStorage): boolean {
  try {
    storage().removeItem(key);
    return true;
  } catch {
    return false;
  }
}

export interface StoredRecord<Value> {
  read(): Value | null;
  write(value: Value): boolean;
  remove(): boolean;
}

/** `accept` turns the parsed JSON into the record, or returns null when it isn't one. */
export function storedRecord<Value>(
  key: string,
  accept: (parsed: unknown) => Value | null,
  storage: () => Storage = () => localStorage,
): StoredRecord<Value> {
  return {
    read() {
      const parsed = parseJson(readText(key, storage));
      return parsed === undefined ? null : accept(parsed);
    },
    write(value) {
      const text = JSON.stringify(value);
      // An unchanged record must not replace a newer one that another tab is storing.
      return readText(key, storage) === text || writeText(key, text, storage);
    },
    remove: () => removeStored(key, storage),
  };
}
