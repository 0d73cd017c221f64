import { type MockInstance, onTestFinished, vi } from 'vitest';
import { onStorageFull } from '@/lib/storage/storageFull';

function refuse(write: MockInstance, refusal: (this: never, ...values: never[]) => unknown) {
  write.mockImplementation(refusal);
  const onTold = vi.fn();
  const stopListening = onStorageFull(onTold);
  onTestFinished(() => {
    stopListening();
    write.mockRestore();
  });
  return onTold;
}

function fail(): never {
  throw new DOMException('full', 'QuotaExceededError');
}

/** Refuses writes to web storage, by default all. Returns a spy that is called when the user is told. */
export function fillStorage(isRefused: (key: string) => boolean = () => true) {
  const { setItem } = Storage.prototype;
  return refuse(vi.spyOn(Storage.prototype, 'setItem'), function (this: Storage, key: string, value: string) {
    if (isRefused(key)) fail();
    setItem.call(this, key, value);
  });
}

/** The same for the databases on the device. */
export const fillDatabases = () => refuse(vi.spyOn(IDBObjectStore.prototype, 'put'), fail);
