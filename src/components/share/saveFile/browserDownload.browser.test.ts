import { afterEach, expect, test, vi } from 'vitest';
import { startPromisedDownload } from './browserDownload';

afterEach(() => vi.restoreAllMocks());

const FILM = 'https://files.example/mv.mp4';

test.each([
  ['a file on another host opens in it', FILM, false, [FILM]],
  ['it closes for a file on this host', '/mv.mp4', false, ['closed', 'mv.mp4']],
  ['it closes if the request fails', null, false, ['closed', 'failed']],
  ['such a file fails if the user has closed it', FILM, true, ['closed', 'failed']],
])('a tab is opened within the tap: %s', async (_, url, closed, expected) => {
  const events: string[] = [];
  const tab = {
    closed,
    location: { replace: (to: string) => events.push(to) },
    close: () => events.push('closed'),
  };
  const open = vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window);
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    events.push(this.download);
  });
  const file = url ? Promise.resolve({ url, fileName: 'mv.mp4' }) : Promise.reject(new Error('refused'));
  const started = startPromisedDownload(file);
  expect(open).toHaveBeenCalledOnce();
  await started.catch(() => events.push('failed'));
  expect(events).toEqual(expected);
});
