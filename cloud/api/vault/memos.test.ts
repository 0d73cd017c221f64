import { afterAll, expect, test } from 'vitest';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';

const cloud = await openCloud();
afterAll(() => cloud.close());

const put = (as: TestAccount, id: string, title = '海') =>
  cloud.world.callAs(as, 'PUT', `/api/creative-vault/memo/${id}`, { module: 'diary', title, metadata: {} });
const remove = (as: TestAccount, id: string) =>
  cloud.world.callAs(as, 'DELETE', `/api/creative-vault/memo/${id}`);
const usedUnits = async (as: TestAccount) => (await cloud.world.membershipOf(as)).grid_used_units;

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

test('nobody can change the memo of another user, or bypass the capacity count', async () => {
  const [owner, other] = await Promise.all([cloud.person(), cloud.person()]);
  const id = crypto.randomUUID();
  await put(owner.account, id);
  await expect(put(other.account, id, '山')).rejects.toThrow('404');
  await remove(other.account, id);
  expect((await owner.client.from('creative_vault_items').select('title')).data).toEqual([{ title: '海' }]);

  const row = { user_id: owner.account.profileId, module: 'diary' };
  expect((await owner.client.from('creative_vault_items').insert(row)).status).toBe(403);
});
