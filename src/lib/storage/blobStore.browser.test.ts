import { expect, onTestFinished, test, vi } from 'vitest';
import { blobStore } from './blobStore';
import { onStorageFull } from './storageFull';

test('a file that the full device refuses can still be read, and the user is told', async () => {
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  const onTold = vi.fn();
  const stopListening = onStorageFull(onTold);
  onTestFinished(() => {
    stopListening();
    put.mockRestore();
  });
  const files = blobStore('full-device', 'files');
  await files.put('photo', new Blob(['picture']));
  expect(onTold).toHaveBeenCalledOnce();
  expect(await (await files.get('photo'))?.text()).toBe('picture');
});
