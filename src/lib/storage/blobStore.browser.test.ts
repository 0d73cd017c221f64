import { fillDatabases } from '@testing/fullStorage';
import { expect, onTestFinished, test, vi } from 'vitest';
import { blobStore } from './blobStore';

test('a file that the full device refuses can still be read, and the user is told', async () => {
  const onTold = fillDatabases();
  const files = blobStore('full-device', 'files');
  await files.put('photo', new Blob(['picture']));
  expect(onTold).toHaveBeenCalledOnce();
  expect(await (await files.get('photo'))?.text()).toBe('picture');
});

test('files outlive the visit, also in windows that store no Blobs', async () => {
  const visit = () => blobStore<File>('private-window', 'files');
  const photo = new File(['picture'], 'a.png', { type: 'image/png', lastModified: 5 });
  await visit().put('stored earlier', photo);

  const { put } = IDBObjectStore.prototype;
  const refusing = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
    this: IDBObjectStore,
    record,
    key,
  ) {
    if (record instanceof Blob) throw new DOMException('BlobURLs are not yet supported.', 'DataCloneError');
    return put.call(this, record, key);
  });
  onTestFinished(() => refusing.mockRestore());
  await visit().put('stored now', photo);

  for (const id of ['stored earlier', 'stored now']) {
    const read = (await visit().get(id))!;
    expect([read.name, read.type, read.lastModified]).toEqual(['a.png', 'image/png', 5]);
    expect(await read.text()).toBe('picture');
  }
});
