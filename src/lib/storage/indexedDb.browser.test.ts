import { expect, test } from 'vitest';
import { localDatabase } from './indexedDb';

test('a database that is cleared while it is created refuses the call, and nothing else fails', async () => {
  const database = localDatabase({
    name: 'vesaro-test-interrupted',
    version: 1,
    upgrade: (_db, _oldVersion, transaction) => transaction.abort(),
  });
  await expect(database.run('items', 'readonly', (store) => store.count())).rejects.toThrow();
});
