import { signInAs, signInAsNewAccount, world } from '@testing/world';
import { beforeAll, expect, test } from 'vitest';
import { backendBaseUrl } from '@/platform/urls';
import type { TestAccount } from '../../../cloud/controls/client';
import {
  buildRestSelectUrl,
  resolveAuthIdentity,
  resolveBusinessUserId,
  restDelete,
  restInsert,
  restSelect,
  restUpdate,
} from './backendRest';
import {
  absolutizeStorageUrl,
  createSignedStorageUrl,
  restStorageRemove,
  restStorageUpload,
} from './backendStorage';

let account: TestAccount;
beforeAll(async () => {
  account = await signInAsNewAccount();
});

test('a row is written, read, changed and removed', async () => {
  const id = crypto.randomUUID();
  const mine = { id, user_id: account.profileId, name: 'mist' };
  const filters = { id: `eq.${id}` };
  expect(await restInsert('vault_particle_presets', mine)).toMatchObject(mine);
  await expect(restInsert('vault_particle_presets', mine)).rejects.toThrow(/^pg_insert_409: /);
  await restUpdate('vault_particle_presets', filters, { name: 'rain' });
  const read = () => restSelect('vault_particle_presets', { filters, maybeSingle: true });
  expect(await read()).toMatchObject({ name: 'rain' });
  await restDelete('vault_particle_presets', filters);
  expect(await read()).toBeNull();
});

test('a read says what was wrong with it', async () => {
  await expect(restSelect('no_such_table')).rejects.toThrow(/^pg_select_404: /);
  await expect(restSelect('public_profiles', { limit: 2, maybeSingle: true })).rejects.toThrow(
    'pg_select_multiple_rows',
  );
  await expect(restSelect('public_profiles', { limit: 0, single: true })).rejects.toThrow(
    'pg_select_expected_single',
  );
  expect(buildRestSelectUrl('t', { limit: 0 })).toBe(`${backendBaseUrl()}/rest/v1/t?limit=0`);
});

test('a row that cannot be read is no sign-out', async () => {
  await world.addFault({ method: 'GET', path: '/rest/v1/user_profiles', status: 502 });
  await expect(resolveBusinessUserId()).rejects.toThrow('pg_select_502');
  await world.clearFaults();
});

test('the signed-in account knows its row', async () => {
  expect(await resolveBusinessUserId()).toBe(account.profileId);
  expect(await resolveAuthIdentity()).toEqual({
    authUid: account.session.user.id,
    userId: account.profileId,
  });
});

test('an object with an odd name is stored once, read by a signed URL, and gone after its removal', async () => {
  const path = `${account.session.user.id}/x.a?b&c ${crypto.randomUUID()}`;
  const upload = () => restStorageUpload('vault-images', path, new Blob(['picture']), 'image/png');
  await upload();
  await expect(upload()).rejects.toThrow(/^storage_upload_4/);
  const url = await createSignedStorageUrl('vault-images', path, 60);
  expect(await (await fetch(url)).text()).toBe('picture');

  await signInAsNewAccount();
  await expect(createSignedStorageUrl('vault-images', path, 60)).rejects.toThrow(/^sign_url_4/);
  await restStorageRemove('vault-images', [path]);
  expect((await fetch(url)).status).toBe(200);

  await signInAs(account);
  await restStorageRemove('vault-images', [path]);
  expect((await fetch(url)).ok).toBe(false);
});

test.each([
  ['HTTPS://x.test/a', 'HTTPS://x.test/a'],
  ['object/sign/a', '/storage/v1/object/sign/a'],
  ['/storage/v1/object/a', '/storage/v1/object/a'],
])('%s becomes a URL of the storage', (path, expected) => {
  expect(absolutizeStorageUrl(path)).toBe(expected.startsWith('/') ? backendBaseUrl() + expected : expected);
});
