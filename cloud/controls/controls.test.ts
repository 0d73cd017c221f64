import { afterAll, expect, it } from 'vitest';
import { openCloud } from '../fixture';
import { cloudWorld } from './client';

const cloud = await openCloud();
afterAll(() => cloud.close());

const rules = '/api/membership/rules';

it('applies faults only to the calls of one world', async () => {
  const { account } = await cloud.person();
  const ask = (path = rules) => cloud.request(path, {}, account);
  await cloud.world.addFault({ path: '/api/*/rules', times: 1, status: 503, body: { detail: '维护中' } });
  await cloud.world.addFault({ method: 'GET', path: '/api/membership/me', times: 1, cut: true });

  const elsewhere = cloudWorld(Number(new URL(cloud.world.origin).port));
  const unharmed = await fetch(elsewhere.origin + rules, {
    headers: { ...elsewhere.headers, authorization: `Bearer ${account.session.access_token}` },
  });
  expect(unharmed.status).toBe(200);

  const refused = await ask();
  expect([refused.status, await refused.json()]).toEqual([503, { detail: '维护中' }]);
  expect((await ask()).status).toBe(200);
  await expect(ask('/api/membership/me')).rejects.toThrow();
  expect((await ask('/api/membership/me')).status).toBe(200);

  await cloud.world.addFault({ path: '/api', status: 500 });
  await cloud.world.clearFaults();
  expect((await ask()).status).toBe(200);
});

it('carries out a call whose answer is late or lost', async () => {
  const { account, client } = await cloud.person();
  const rename = (name: string) =>
    client.from('user_profiles').update({ display_name: name }).eq('id', account.profileId);
  const name = async () => {
    const { data } = await client.from('user_profiles').select('display_name').single();
    return data?.display_name;
  };
  await cloud.world.addFault({ method: 'PATCH', path: '/rest/v1/', times: 1, held: true });
  let isAnswered = false;
  const late = rename('晚到').then(() => {
    isAnswered = true;
  });
  await expect.poll(name).toBe('晚到');
  expect(isAnswered).toBe(false);
  await cloud.world.letGo();
  await late;

  await cloud.world.addFault({ method: 'PATCH', path: '/rest/v1/', times: 1, cut: 'answer' });
  expect((await rename('无声')).error).not.toBeNull();
  expect(await name()).toBe('无声');
});

it('lists the calls of a device without their secrets', async () => {
  await cloud.world.forgetCalls();
  const body = JSON.stringify({ 标题: 1 });
  await cloud.request('/api/nothing?a=1', {
    method: 'POST',
    body,
    headers: { 'content-type': 'application/json', 'x-client-timezone': 'Asia/Shanghai' },
  });
  await cloud.client().auth.signInWithPassword({ email: 'a@example.com', password: 'secret-1' });
  const [first, second] = await cloud.world.calls();
  expect(first).toMatchObject({
    method: 'POST',
    path: '/api/nothing?a=1',
    headers: { 'x-client-timezone': 'Asia/Shanghai' },
    json: { 标题: 1 },
    bodyBytes: Buffer.byteLength(body),
    status: 404,
  });
  expect(second).toMatchObject({ path: '/auth/v1/token?grant_type=password', json: null, status: 400 });
});
