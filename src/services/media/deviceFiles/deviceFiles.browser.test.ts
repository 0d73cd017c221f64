import { simulatePhoneShell } from '@testing/phoneShell';
import { expect, test, vi } from 'vitest';

const settings = document.querySelector<HTMLMetaElement>('meta[name="vesaro-settings"]')!;
settings.content = JSON.stringify({
  DOWNLOAD_MIRROR_DOMAIN: 'mirror.example',
  DOWNLOAD_MIRROR_HOSTS: 'a.mirror.example b.mirror.example',
});

const shell = simulatePhoneShell({
  'VesaroFileSave.save': { gives: { saved: true, location: 'Pictures/VESARO' } },
});
const files = {
  ...(await import('./downloadMirror')),
  ...(await import('./publicAssets')),
  ...(await import('./save')),
};

test('a file of several slices reaches the phone as one text', async () => {
  const bytes = Uint8Array.from({ length: 100_000 }, (_, i) => i % 251);
  const blob = new Blob([bytes]);
  expect(await files.saveBlobToDevice(blob, 'a.png', 'pictures')).toEqual({
    saved: true,
    location: 'Pictures/VESARO',
  });
  const [sent] = shell.calls('VesaroFileSave.save');
  expect(sent).toMatchObject({
    fileName: 'a.png',
    mimeType: 'application/octet-stream',
    collection: 'pictures',
  });
  const received = Uint8Array.from(atob(sent!.base64 as string), (letter) => letter.charCodeAt(0));
  expect(received).toEqual(bytes);
});

test("a mirror is used for five minutes, and only if it is one of the app's own", () => {
  const choose = (domain: string, ageMs: number) => {
    const choice = { domain, timestamp: Date.now() - ageMs };
    localStorage.setItem('vesaro_fastest_download_domain', JSON.stringify(choice));
    return files.getPreferredDownloadDomain();
  };
  expect(choose('b.mirror.example', 290_000)).toBe('b.mirror.example');
  expect(choose('b.mirror.example', 301_000)).toBeNull();
  expect(choose('evil.example', 0)).toBeNull();
});

test.each([
  ['https://a.mirror.example:8443/x.png?s=1#t', 'https://b.mirror.example:8443/x.png?s=1#t'],
  ['https://b.mirror.example', 'https://b.mirror.example'],
  ['https://other.example/x.png', 'https://other.example/x.png'],
  ['data:image/png;base64,AA', 'data:image/png;base64,AA'],
  ['no address', 'no address'],
])('%s through the preferred mirror', (url, expected) => {
  expect(files.rewriteDownloadHost(url, 'b.mirror.example')).toBe(expected);
  expect(files.rewriteDownloadHost(url, null)).toBe(url);
});

test('files of the web root are found wherever it is mounted', async () => {
  const asked: string[] = [];
  vi.spyOn(window, 'fetch').mockImplementation(async (url) => {
    asked.push(String(url));
    return url === '/web/data/a.json' ? Response.json({ found: true }) : new Response('<p>', { status: 200 });
  });
  expect(await files.fetchPublicJson('//data/a.json')).toEqual({ found: true });
  expect(asked).toEqual(['/data/a.json', '/web/data/a.json']);
  vi.mocked(window.fetch).mockResolvedValue(new Response(null, { status: 404 }));
  await expect(files.fetchPublicJson('data/b.json')).rejects.toThrow('asset_fetch_404');
  vi.restoreAllMocks();
  await expect(files.loadPublicImage('/none.png')).rejects.toThrow('asset_image_load_failed:/none.png');
});
