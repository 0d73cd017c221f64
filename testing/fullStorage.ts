import { type MockInstance, onTestFinished, vi } from 'vitest';
import { onStorageFull } from '@/lib/storage/storageFull';

function refuse(write: MockInstance) {
  write.mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  const onTold = vi.fn();
  const stopListening = onStorageFull(onTold);
  onTestFinished(() => {
    stopListening();
    write.mockRestore();
  });
  return onTold;
}

/** Refuses all writes to web storage. Returns a spy that is called when the user is told. */
export const fillStorage = () => refuse(vi.spyOn(Storage.prototype, 'setItem'));

/** The same for the databases on the device. */
export const fillDatabases = () => refuse(vi.spyOn(IDBObjectStore.prototype, 'put'));
