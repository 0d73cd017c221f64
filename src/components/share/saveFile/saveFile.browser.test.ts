import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { saveFile } from './saveFile';

const share = vi.fn<(data: ShareData) => Promise<void>>();
const refusal = (name: string) => new DOMException('', name);

/** The mark by which the bridge knows the shell of an iPhone. */
Object.assign(window, { webkit: { messageHandlers: { bridge: { postMessage() {} } } } });
Object.assign(navigator, { share });

afterEach(() => void share.mockReset());

const song = new Blob(['la'], { type: 'audio/mp4' });

test("an iPhone's share sheet gets nothing but the file, and closing it saves nothing", async () => {
  share.mockResolvedValueOnce();
  expect(await saveFile(song, 'song.m4a')).toEqual({ saved: true });
  const [data] = share.mock.lastCall!;
  expect(Object.keys(data)).toEqual(['files']);
  expect(data.files![0]).toMatchObject({ name: 'song.m4a', type: 'audio/mp4', size: 2 });

  share.mockRejectedValueOnce(refusal('AbortError'));
  expect(await saveFile(song, 'song.m4a')).toEqual({ saved: false });
  share.mockRejectedValueOnce(refusal('DataError'));
  await expect(saveFile(song, 'song.m4a')).rejects.toThrow();
});

test('a file that was ready too long after the tap is offered for another tap', async () => {
  share.mockRejectedValueOnce(refusal('NotAllowedError')).mockImplementationOnce(async () => {
    expect(navigator.userActivation.isActive).toBe(true);
  });
  const saved = saveFile(song, 'song.m4a');
  await page.getByRole('button', { name: '保存' }).click();
  expect(await saved).toEqual({ saved: true });

  share.mockRejectedValueOnce(refusal('NotAllowedError'));
  const declined = saveFile(song, 'song.m4a');
  await page.getByRole('button', { name: '取消' }).click();
  expect(await declined).toEqual({ saved: false });
  expect(document.querySelector('[role=alertdialog]')).toBeNull();
});
