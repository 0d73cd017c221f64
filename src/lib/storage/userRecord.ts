import { parseJson } from '../values';
import { reportStorageFull } from './storageFull';
import { readText, removeStored, writeText } from './storedRecord';

export interface UserRecordOptions<Value> {
  key: (userId: string) => string;
  /** Turns the parsed JSON into the record (merge over defaults here); null when it isn't one. */
  parse: (json: unknown) => Value | null;
  /** Writing a value that is not worth keeping removes the key. */
  isEmpty?: (value: Value) => boolean;
  /** Reading removes what can't be parsed. */
  removeInvalid?: boolean;
  /** A value that the storage refuses stays in memory, and is stored with the next change. */
  keepsRefused?: boolean;
  storage?: () => Storage;
}

type UserId = string | null | undefined;

/** Never throws. Without a user nothing is read or written; pass a fixed id to keep a guest's record. */
export interface UserRecord<Value> {
  read(userId: UserId): Value | null;
  /** False when the storage refused, which the user is also told. */
  write(userId: UserId, value: Value): boolean;
  /** Reads, changes and writes in one synchronous step. */
  update(userId: UserId, change: (stored: Value | null) => Value): boolean;
  remove(userId: UserId): boolean;
}

/** A JSON record in web storage, one for each user. */
export function userRecord<Value>(options: UserRecordOptions<Value>): UserRecord<Value> {
  const { key, parse, isEmpty, removeInvalid = false, keepsRefused, storage } = options;
  const refused = new Map<UserId, Value>();

  function remove(userId: UserId): boolean {
    refused.delete(userId);
    return userId ? removeStored(key(userId), storage) : false;
  }

  function read(userId: UserId): Value | null {
    if (refused.has(userId)) return refused.get(userId)!;
    const text = userId ? readText(key(userId), storage) : null;
    if (text === null) return null;
    const json = parseJson(text);
    const value = json === undefined ? null : parse(json);
    if (value === null && removeInvalid) remove(userId);
    return value;
  }

  function write(userId: UserId, value: Value): boolean {
    if (!userId) return false;
    if (isEmpty?.(value)) return remove(userId);
    const isWritten = writeText(key(userId), JSON.stringify(value), storage);
    if (isWritten) refused.delete(userId);
    else {
      if (keepsRefused) refused.set(userId, value);
      reportStorageFull();
    }
    return isWritten;
  }

  return { read, write, remove, update: (userId, change) => write(userId, change(read(userId))) };
}
