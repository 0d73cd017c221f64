/*
 * Checks which host `authorizedApiFetch` asks, and how `readApiBody` turns a reply into an object.
 * The page address, the host settings and the token source are replaced before the module loads,
 * and the routing cases also replace `fetch`, which records the calls. The tests share one mutable
 * token.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { authorizedApiFetch, readApiBody } from './audioTools';

/**
 * Hoisted above the imports, because the mock factory below reads `session`.
 */
const session = vi.hoisted(() => {
  vi.stubGlobal('window', { location: new URL('https://web.example/studio') });
  vi.stubGlobal('navigator', { onLine: true });
  return { token: 'a-token' as string | null };
});
vi.mock('@/platform/settings', () => ({
  API_BASE_URL: 'https://api.example',
  PRODUCT_WEB_HOSTS: ['web.example'],
}));
vi.mock('@/services/api/accessTokens', () => ({ getOptionalAccessToken: async () => session.token }));

afterEach(() => vi.restoreAllMocks());

test.each([
  ['the page, by its type', 'text/html; charset=utf-8', 'Loading', 2],
  ['the page, by its beginning', 'text/plain', '\n<!DOCTYPE HTML><html>', 2],
  ['a sound', 'audio/mpeg', '<html', 1],
  ['an image', 'image/webp', '<html', 1],
  ['a refusal', 'application/json', '{"detail":"no"}', 1],
])('a web host that answers with %s', async (_name, type, body, requests) => {
  // The reply depends on the address: the API host gives JSON, any other host the row's body.
  const send = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (url) =>
      String(url).startsWith('https://api.example')
        ? Response.json({ ok: true })
        : new Response(body, { headers: { 'content-type': type } }),
    );
  const reply = await authorizedApiFetch('api/x', { headers: { accept: 'audio/*' } });
  // With 1, only the web host may be asked. With 2, an HTML page from it leads to a second request
  // to the API host.
  const sent = ['https://web.example/api/x', 'https://api.example/api/x'].slice(0, requests);
  expect(send.mock.calls.map(([url]) => url)).toEqual(sent);
  for (const [, request] of send.mock.calls) {
    const headers = new Headers(request?.headers);
    expect([headers.get('accept'), headers.get('authorization')]).toEqual(['audio/*', 'Bearer a-token']);
  }
  expect(reply.headers.get('content-type')).toBe(requests === 2 ? 'application/json' : type);
});

test('a reply of any type is read as an object, and HTML pages give no message', async () => {
  const read = (body: string, type: string) =>
    readApiBody(new Response(body, { headers: { 'content-type': type } }));
  expect(await read('{broken', 'application/json')).toEqual({});
  // Other text is cut: 300 characters become 200.
  expect(await read('x'.repeat(300), 'text/plain')).toEqual({ detail: 'x'.repeat(200) });
  expect(await read('<html><h1>502</h1>', 'text/html')).toEqual({ detail: '' });
});

test('without a sign-in nothing is sent', async () => {
  // The cleanup restores spies but not this token, so tests that need one must run earlier.
  session.token = null;
  await expect(authorizedApiFetch('/api/x')).rejects.toThrow('AUTH_REQUIRED');
});
