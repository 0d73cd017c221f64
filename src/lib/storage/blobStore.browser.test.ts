import { fillDatabases } from '@testing/fullStorage';
import { expect, test } from 'vitest';
import { blobStore } from './blobStore';

test('a file that the full device refuses can still be read, and the user is told', async () => {
  const onTold = fillDatabases();
  const files = blobStore('full-device', 'files');
  await files.put('photo', new Blob(['picture']));
  expect(onTold).toHaveBeenCalledOnce();
  expect(await (await files.get('photo'))?.text()).toBe('picture');
});
