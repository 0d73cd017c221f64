import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { computeSha256, sha256Text } from './hash';

test.each([0, 1, 55, 56, 63, 64, 65, 1000])('the own digest of %i bytes is the standard one', (length) => {
  const bytes = Uint8Array.from({ length }, (_, i) => (i * 37 + length) % 256);
  expect(Buffer.from(computeSha256(bytes)).toString('hex')).toBe(
    createHash('sha256').update(bytes).digest('hex'),
  );
});

test('texts are hashed as UTF-8', async () => {
  expect(await sha256Text('创作仓库 é')).toBe(createHash('sha256').update('创作仓库 é').digest('hex'));
});
