import { expect, onTestFinished, test, vi } from 'vitest';
import { copyTextToClipboard } from './copyText';

test('a text that is still on its way is promised to the clipboard at once', async () => {
  const write = vi.spyOn(navigator.clipboard, 'write').mockResolvedValue();
  onTestFinished(() => write.mockRestore());
  let arrive = (_text: string) => {};
  const copied = copyTextToClipboard(
    new Promise((resolve) => {
      arrive = resolve;
    }),
  );
  // Safari has no patience: the call must not wait for the text.
  expect(write).toHaveBeenCalledOnce();
  arrive('https://app.example/w/1');
  expect(await copied).toBe(true);
  const [[item]] = write.mock.lastCall!;
  expect(await (await item!.getType('text/plain')).text()).toBe('https://app.example/w/1');
});

test('a text that never arrives is not copied', async () => {
  expect(await copyTextToClipboard(Promise.reject(new Error('offline')))).toBe(false);
});

test('a browser that takes only texts gets it when it has arrived', async () => {
  const write = vi.spyOn(navigator.clipboard, 'write').mockRejectedValue(new TypeError());
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  onTestFinished(() => void [write, writeText].map((spy) => spy.mockRestore()));
  expect(await copyTextToClipboard(Promise.resolve('late'))).toBe(true);
  expect(writeText).toHaveBeenCalledWith('late');
});
