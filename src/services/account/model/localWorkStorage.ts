import { type StoredRecord, storedRecord } from '@/lib/storage/storedRecord';

/** Marks the URL of a framed document that must not use the device's work. */
const WITHHELD = 'withheld';

let isWithheld = new URLSearchParams(globalThis.location?.search).has(WITHHELD);

/** While the work on the device can't be assigned to the current account, its records are neither read nor written. */
export function withholdLocalWork(isUnassigned: boolean): void {
  isWithheld = isUnassigned;
}

function localWorkStorage(): Storage {
  if (isWithheld) throw new Error('The work on this device may belong to another account');
  return localStorage;
}

/** A record that the app shares with standalone documents, under a key that doesn't contain the account. */
export const localWorkRecord = <Value>(
  key: string,
  accept: (parsed: unknown) => Value | null,
): StoredRecord<Value> => storedRecord(key, accept, localWorkStorage);

/** The URL at which a framed document uses the same records as the app. `url` has a query already. */
export const localWorkUrl = (url: string): string => (isWithheld ? `${url}&${WITHHELD}` : url);
