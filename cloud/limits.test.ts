import { once } from 'node:events';
import { afterAll, beforeAll, expect, it } from 'vitest';
import WebSocket from 'ws';
import type { TestAccount } from './controls/client';
import { type CloudFixture, openCloud } from './fixture';

const MEGABYTE = 1024 * 1024;

let cloud: CloudFixture;
let account: TestAccount;
beforeAll(async () => {
  cloud = await openCloud();
  account = await cloud.world.createAccount();
});
afterAll(() => cloud.close());

const long = JSON.stringify({ body: 'a'.repeat(2 * MEGABYTE) });
const songs = Array.from({ length: 501 }, () => crypto.randomUUID());

/** Everybody loads these with a person. */
const longFields = Object.entries({
  display_name: 'a'.repeat(101),
  mbti_type: 'a'.repeat(21),
  avatar_url: `http://a/${'a'.repeat(2300)}`,
  cover_url: `http://a/${'a'.repeat(2300)}`,
  bazi_data: { 日主: '庚'.repeat(6400) },
}).map(([field, value]): [string, string, string, string, boolean, number] => [
  `a long ${field}`,
  'PATCH',
  '/rest/v1/user_profiles',
  JSON.stringify({ [field]: value }),
  true,
  400,
]);

// Reading, parsing or looking up such input would block all other requests.
it.each([
  ['a long row of a visitor', 'POST', '/rest/v1/user_posts', long, false, 401],
  ['a long row', 'POST', '/rest/v1/vault_text_notes', long, true, 413],
  ['too many rows', 'POST', '/rest/v1/vault_text_notes', JSON.stringify(Array(1001).fill({})), true, 400],
  ...longFields,
  [
    'countless values',
    'POST',
    '/api/role/playlist/create',
    `{"name": "a", "rest": [${'0,'.repeat(200_000)}0]}`,
    true,
    400,
  ],
  ['a long body', 'POST', '/api/role/playlist/create', long, true, 413],
  [
    'too many songs',
    'POST',
    '/api/role/playlist/x/songs',
    JSON.stringify({ vault_item_ids: songs }),
    true,
    422,
  ],
  [
    'too many files',
    'DELETE',
    '/storage/v1/object/vault-images',
    JSON.stringify({ prefixes: Array(1001).fill('a') }),
    true,
    400,
  ],
])('refuses %s', async (_name, method, path, body, isSignedIn, status) => {
  const reply = await cloud.request(path, { method, body }, isSignedIn ? account : undefined);
  expect([reply.status, await reply.text()]).toEqual([status, expect.stringMatching(/./)]);
});

it('accepts larger drafts and images', async () => {
  const { project } = await cloud.world.callAs<{ project: { id: string } }>(
    account,
    'POST',
    '/api/mv-video/projects',
    { name: 'MV', description: '长' },
  );
  const metadata = { notes: 'a'.repeat(2 * MEGABYTE) };
  await cloud.world.callAs(account, 'PATCH', `/api/mv-video/projects/${project.id}`, { metadata });
});

it('allows each browser a hundred sockets', async () => {
  const url = `${cloud.world.origin.replace('http', 'ws')}/realtime/v1/websocket`;
  const open = async () => {
    const socket = new WebSocket(url);
    await once(socket, 'open');
    return socket;
  };
  const sockets = await Promise.all(Array.from({ length: 100 }, open));
  await expect(open()).rejects.toThrow('429');
  sockets[0]!.close();
  await expect.poll(() => open().then(() => 'open', String)).toBe('open');
  for (const socket of sockets) socket.terminate();
});
