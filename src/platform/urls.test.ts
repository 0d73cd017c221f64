/*
 * Checks how the URL functions pick a backend, an API base and an error text from the build
 * settings and the page's address. `urlsOn` builds a new copy of the module for each case, with
 * its own `window` and mocked settings, so cases share nothing. The tables then pair a page and a
 * setting with the result.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';

interface Setup {
  page: string;
  BACKEND_URL?: string;
  API_BASE_URL?: string;
}

/** The URL functions for a page at `page`, with these build settings. */
async function urlsOn({ page, ...settings }: Setup) {
  // The settings are bound when `./urls` is imported, so a cached copy would keep those of the
  // previous case.
  vi.resetModules();
  vi.stubGlobal('window', { location: new URL(page) });
  // `doMock` isn't hoisted, unlike `vi.mock`, so its factory can use the `settings` of this call.
  // It must run before the import below.
  vi.doMock('./settings', () => ({
    BACKEND_URL: '',
    API_BASE_URL: '',
    BACKEND_ANON_KEY: 'key',
    PRODUCT_WEB_HOSTS: ['web.vesaro.test', 'vesaro.test', 'www.vesaro.test'],
    ...settings,
  }));
  return import('./urls');
}

afterEach(() => vi.unstubAllGlobals());

const WRONG_URL = '当前线上数据服务地址配置错误，请联系管理员';
const MISSING = '认证服务配置缺失，请联系管理员';

describe('the backend URL', () => {
  test.each([
    ['https://web.vesaro.test/', 'https://backend.test/', 'https://backend.test', ''],
    ['https://web.vesaro.test/', 'http://localhost:8000', 'https://web.vesaro.test', ''],
    ['https://localhost/', 'http://localhost:8000', 'http://localhost:8000', WRONG_URL],
    ['http://192.168.1.7:80/', 'http://127.0.0.1', 'http://192.168.1.7', WRONG_URL],
    ['https://web.vesaro.test/', 'http://172.31.0.1', 'http://172.31.0.1', WRONG_URL],
    ['https://web.vesaro.test/', 'http://172.32.0.1', 'http://172.32.0.1', ''],
    ['https://web.vesaro.test/', '', '', MISSING],
  ])('on %s with %s is "%s"', async (page, BACKEND_URL, resolved, error) => {
    const urls = await urlsOn({ page, BACKEND_URL });
    expect(urls.resolveBackendUrl()).toBe(resolved);
    expect(urls.getBackendConfigError()).toBe(error);
  });

  test('of direct calls is the page itself whenever the backend is local', async () => {
    // `resolveBackendUrl` would keep port 8000 here, because the page's host is local too.
    const urls = await urlsOn({
      page: 'https://localhost/',
      BACKEND_URL: 'http://localhost:8000/',
    });
    expect(urls.backendBaseUrl()).toBe('https://localhost');
  });
});

test.each([
  ['https://web.vesaro.test/', '', '/api/x'],
  ['https://web.vesaro.test/', ' https://api.test/ ', 'https://api.test/api/x'],
  ['https://web.vesaro.test/', 'http://localhost:9000/', '/api/x'],
  ['http://10.0.0.4/', 'http://localhost:9000/', 'http://localhost:9000/api/x'],
  ['https://web.vesaro.test/', 'not a url', 'not a url/api/x'],
])('on %s an API base of "%s" makes %s', async (page, API_BASE_URL, expected) => {
  const { bffUrl } = await urlsOn({ page, API_BASE_URL });
  expect([bffUrl('api/x'), bffUrl('/api/x')]).toEqual([expected, expected]);
});

test.each([
  ['https://www.vesaro.test/', true],
  ['https://other.test/', false],
  ['https://localhost/', false],
])('%s is a public web host: %s', async (page, expected) => {
  expect((await urlsOn({ page })).isProductionWebHost()).toBe(expected);
});
