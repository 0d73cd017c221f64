import { expect, onTestFinished, test, vi } from 'vitest';
import { localDatabase } from './indexedDb';

test('a database that is cleared while it is created refuses the call, and nothing else fails', async () => {
  const database = localDatabase({
    name: 'vesaro-test-interrupted',
    version: 1,
    upgrade: (_db, _oldVersion, transaction) => transaction.abort(),
  });
  await expect(database.run('items', 'readonly', (store) => store.count())).rejects.toThrow();
});

test('a write that never ends fails, and holds up nothing for longer', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const database = localDatabase({
    name: 'vesaro-test-endless',
    version: 1,
    upgrade: (db) => db.createObjectStore('items'),
  });
  const started = vi.fn();
  const endless = database.transact(['items'], 'readwrite', (tx) => {
    const goOn = () => {
      started();
      tx.objectStore('items').count().onsuccess = goOn;
    };
    goOn();
  });
  const failing = expect(endless).rejects.toThrow('indexeddb_timeout');
  await vi.waitFor(() => expect(started).toHaveBeenCalled());
  vi.advanceTimersByTime(10_000);
  const next = database.run('items', 'readonly', (store) => store.count());
  vi.advanceTimersByTime(10_000);
  await failing;
  expect(await next).toBe(0);
});

test('a database that the phone has closed meanwhile is opened again', async () => {
  const database = localDatabase({
    name: 'vesaro-test-closed',
    version: 1,
    upgrade: (db) => db.createObjectStore('items'),
  });
  await database.transact(['items'], 'readonly', (tx) => tx.db.close());
  expect(await database.run('items', 'readonly', (store) => store.count())).toBe(0);
});
