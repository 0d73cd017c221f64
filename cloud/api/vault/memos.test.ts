/*
 * Tests the memo routes through HTTP calls and reads the outcome back through the client of the
 * same person. One cloud serves all tests, but each test creates its own people, so they do not
 * depend on one another. `callAs` rejects when a request fails, so a plain `await` on `put` or
 * `remove` also asserts success.
 */
import { afterAll, expect, test } from 'vitest';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';

const cloud = await openCloud();
afterAll(() => cloud.close());

/**
 * `fields` is spread last, so a test can add `body`, `is_new` or `replaced_text`, or override a
 * default.
 */
const put = (as: TestAccount, id: string, title = '海', fields: object = {}) =>
  cloud.world.callAs(as, 'PUT', `/api/creative-vault/memo/${id}`, {
    module: 'diary',
    title,
    metadata: {},
    ...fields,
  });
const remove = (as: TestAccount, id: string) =>
  cloud.world.callAs(as, 'DELETE', `/api/creative-vault/memo/${id}`);
const usedUnits = async (as: TestAccount) => (await cloud.world.membershipOf(as)).grid_used_units;

// Two writes to one id cost 25 units once, and two deletions return them once. The last `remove`
// uses an id that is no UUID and was never stored, and it must succeed as well.
test('a memo takes a quarter slot once, and its deletion frees it once', async () => {
  const { account, client } = await cloud.person();
  const before = await usedUnits(account);
  const id = crypto.randomUUID();
  await put(account, id);
  await put(account, id, '山');
  expect((await client.from('creative_vault_items').select('title')).data).toEqual([{ title: '山' }]);
  expect(await usedUnits(account)).toBe(before + 25);

  await remove(account, id);
  await remove(account, id);
  await remove(account, '1700000000000');
  expect(await usedUnits(account)).toBe(before);
});

test('an edit replaces only the text that it was written over, and a repeated first upload nothing', async () => {
  const { account, client } = await cloud.person();
  const id = crypto.randomUUID();
  const bodies = async () => (await client.from('creative_vault_items').select('body')).data;
  // An empty `replaced_text` still marks an edit, and there is no memo to edit yet.
  await expect(put(account, id, '海', { body: '大风', replaced_text: '' })).rejects.toThrow('404');
  await put(account, id, '海', { body: '风', is_new: true });
  await put(account, id, '海', { body: '大风', replaced_text: '风' });
  // The stored text is 大风 by now, so an edit based on 风 is refused, and the error carries the
  // current text.
  await expect(put(account, id, '海', { body: '雨', replaced_text: '风' })).rejects.toThrow(
    /409.*TEXT_CHANGED.*"text":"大风"/,
  );
  // The repeated upload succeeds but leaves the later edit in place.
  await put(account, id, '海', { body: '风', is_new: true });
  expect(await bodies()).toEqual([{ body: '大风' }]);
  await remove(account, id);
  // The deletion is remembered, so a late repeat does not bring the memo back.
  await put(account, id, '海', { body: '风', is_new: true });
  expect(await bodies()).toEqual([]);
});

test('a memo has the date of its writing, but none in the future', async () => {
  const { account, client } = await cloud.person();
  const write = (created_at: string) => put(account, crypto.randomUUID(), '海', { created_at, is_new: true });
  const before = Date.now();
  await write('2024-05-01T08:00:00.000Z');
  await write('2999-01-01T00:00:00.000Z');
  const { data } = await client
    .from('creative_vault_items')
    .select('created_at, updated_at')
    .order('created_at');
  // Sorted by `created_at`, so the memo of 2024 comes first.
  const [old, ahead] = data!.map((row) => [row.created_at, row.updated_at].map((time) => Date.parse(time)));
  expect(old).toEqual([Date.parse('2024-05-01T08:00:00Z'), Date.parse('2024-05-01T08:00:00Z')]);
  // The date from 2999 is cut to the server's time; the hour is slack for the difference between
  // the two clocks.
  expect(ahead![0]).toBeLessThan(before + 3_600_000);
});

test('nobody can change the memo of another user, or bypass the capacity count', async () => {
  const [owner, other] = await Promise.all([cloud.person(), cloud.person()]);
  const id = crypto.randomUUID();
  await put(owner.account, id);
  await expect(put(other.account, id, '山')).rejects.toThrow('404');
  // Reports success but deletes nothing, because the row belongs to someone else.
  await remove(other.account, id);
  expect((await owner.client.from('creative_vault_items').select('title')).data).toEqual([{ title: '海' }]);

  // Even a row of one's own cannot be inserted directly, since that would skip the charge.
  const row = { user_id: owner.account.profileId, module: 'diary' };
  expect((await owner.client.from('creative_vault_items').insert(row)).status).toBe(403);
});
