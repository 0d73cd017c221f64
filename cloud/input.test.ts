import { randomBytes } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { TestAccount } from './controls/client';
import { type CloudFixture, openCloud } from './fixture';

let cloud: CloudFixture;
let account: TestAccount;
beforeAll(async () => {
  cloud = await openCloud();
  account = await cloud.world.createAccount();
});
afterAll(() => cloud.close());

async function post(path: string, body: unknown, type = 'application/json') {
  const init = { method: 'POST', body: JSON.stringify(body), headers: { 'content-type': type } };
  const reply = await cloud.request(path, init, account);
  return { status: reply.status, body: await reply.json() };
}

/** Random, because Postgres compresses index entries. */
const longKey = randomBytes(4096).toString('hex');
const unprintable = { toString: 1 };

it.each([
  ['/api/role/playlist/create', [], 400, '请求格式错误'],
  ['/api/role/playlist/create', { name: '  ' }, 422, '请填写歌单名称'],
  ['/api/role/playlist/create', { name: '长'.repeat(101) }, 422, '歌单名称最多 100 个字'],
  ['/api/role/image/save', { item_id: unprintable }, 400, '请求格式错误：item_id'],
  ['/api/discover/modules/access', { module_key: 'm1', surface: unprintable }, 400, '请求格式错误：surface'],
  [
    '/api/comment-threads/ensure',
    { thread_type: 'song', thread_key: longKey },
    400,
    '请求格式错误：thread_key',
  ],
  [
    '/api/role/player-queues/sync',
    { queues: [{ id: longKey, tracks: [] }] },
    400,
    '请求格式错误：queues.0.id',
  ],
])('rejects bad input to %s with a clear message (%#)', async (path, body, status, detail) => {
  expect(await post(path, body)).toEqual({ status, body: { ok: false, detail } });
});

it('drops lone surrogates and null characters, which the database cannot store', async () => {
  const reply = await post('/api/role/playlist/create', { name: '海\0边 🌊 \ud83d' });
  expect(reply).toMatchObject({ status: 200, body: { playlist: { name: '海边 🌊' } } });
});

it('answers a key that is too long for the database as a bad request', async () => {
  const path = `/storage/v1/object/vault-images/${account.session.user.id}/${longKey}`;
  const upload = await post(path, {}, 'image/png');
  expect(upload).toMatchObject({ status: 400, body: { message: '请求内容过长' } });
});
