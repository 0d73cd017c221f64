import { world } from '@testing/world';
import { beforeEach, expect, test } from 'vitest';
import { isTimeout } from '@/lib/async/timeLimit';
import { backendClient } from '@/platform/backendClient';
import { apiJson, apiRequest } from './apiRequest';
import { restSelect } from './backendRest';
import { errorStatus, type ReplyPolicy } from './replies';

const PATH = '/api/probe';

beforeEach(async () => {
  await world.clearFaults();
  await world.forgetCalls();
});

test('a call carries only what its policy asks for', async () => {
  await world.addFault({ path: PATH, status: 401 });
  await expect(apiRequest(PATH, {}, { token: () => null, missingTokenMessage: 'who?' })).rejects.toThrow(
    'who?',
  );
  await apiRequest(PATH, { json: { a: 1 } }, { token: async () => 'abc' });
  const calls = await world.calls();
  expect(calls).toMatchObject([{ method: 'POST', json: { a: 1 }, headers: { authorization: 'Bearer abc' } }]);
  expect(calls[0]?.headers).not.toHaveProperty('x-client-timezone');
});

test.each<[number, unknown, ReplyPolicy, number | 'accepted']>([
  [200, '<html>', {}, 'accepted'],
  [200, '<html>', { strict: true }, 200],
  [200, { ok: false }, { ok: 'ignored' }, 'accepted'],
  [200, {}, { ok: 'true' }, 200],
  [409, { ok: true }, { ok: 'ignored' }, 409],
])('a reply %i with %j under %j: %s', async (status, body, policy, outcome) => {
  await world.addFault({ path: PATH, status, body });
  expect(await apiJson(PATH, {}, { token: null, ...policy }).then(() => 'accepted', errorStatus)).toBe(
    outcome,
  );
});

test("a time-out is told apart from the caller's abort", async () => {
  await world.addFault({ path: PATH, status: 200, held: true });
  expect(await apiJson(PATH, {}, { token: null, timeoutMs: 1 }).catch(isTimeout)).toBe(true);
  const controller = new AbortController();
  const aborted = apiJson(PATH, { signal: controller.signal }, { token: null, timeoutMs: 3_600_000 });
  controller.abort();
  await expect(aborted).rejects.toMatchObject({ name: 'AbortError' });
  await world.letGo();
});

test.each([
  ['the own API', () => apiRequest(PATH, {}, { token: null })],
  ['a table', () => restSelect('public_profiles', { limit: 1 })],
  ['the backend client', async () => backendClient.from('public_profiles').select().limit(1).throwOnError()],
])('a read of %s is answered though an earlier one to the same URL hangs', async (_, read) => {
  await world.addFault({ path: '*', held: true, times: 1 });
  const hanging = read();
  await expect.poll(async () => (await world.calls()).length).toBe(1);
  await read();
  await world.letGo();
  await hanging;
});
