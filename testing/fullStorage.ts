import { onTestFinished, vi } from 'vitest';
import { onStorageFull } from '@/lib/storage/storageFull';

/** Refuses all writes to web storage. Returns a spy that is called when the user is told. */
export function fillStorage() {
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  const onTold = vi.fn();
  const stopListening = onStorageFull(onTold);
  onTestFinished(() => {
    stopListening();
    setItem.mockRestore();
  });
  return onTold;
}
