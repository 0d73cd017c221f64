import { afterEach, expect, test, vi } from 'vitest';
import { startPromisedDownload } from './browserDownload';

afterEach(() => vi.restoreAllMocks());

test.each([
  ['a file on another host opens in it', 'https://files.example/mv.mp4', ['https://files.example/mv.mp4']],
  ['it closes for a file on this host', '/mv.mp4', ['closed', 'mv.mp4']],
  ['it closes if the request fails', null, ['closed']],
])('a tab is opened within the tap: %s', async (_, url, expected) => {
  const events: string[] = [];
  const tab = { location: { replace: (to: string) => events.push(to) }, close: () => events.push('closed') };
  const open = vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window);
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    events.push(this.download);
  });
  const file = url ? Promise.resolve({ url, fileName: 'mv.mp4' }) : Promise.reject(new Error('refused'));
  const started = startPromisedDownload(file);
  expect(open).toHaveBeenCalledOnce();
  await started.catch(() => {});
  expect(events).toEqual(expected);
});
