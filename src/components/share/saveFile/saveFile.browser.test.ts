import { simulatePhoneShell } from '@testing/phoneShell';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';

const shell = simulatePhoneShell({}, 'ios');
const { signInAsNewAccount, untilCalled, world } = await import('@testing/world');
const { disposeUserStores } = await import('@/lib/state/userStore');
const { saveFile, saveRemoteFile } = await import('./saveFile');

const SONG_PROXY = '/api/audio-lab/source-proxy';

const sheetAnswers = (code?: string) => shell.answer('navigator.share', code ? { refuses: '', code } : {});
const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
const save = () => saveFile(new Blob(['la'], { type: 'audio/mp4' }), 'song.m4a');

/** The share sheet opens only after a real tap. */
async function afterTap(work: () => Promise<object>) {
  const button = document.body.appendChild(document.createElement('button'));
  button.textContent = 'save';
  const outcome = new Promise<object>((resolve, reject) => {
    button.onclick = () => work().then(resolve, reject);
  });
  outcome.catch(() => {});
  await tap('save');
  button.remove();
  return outcome;
}

test("an iPhone's share sheet gets nothing but the file, and closing it saves nothing", async () => {
  expect(await afterTap(save)).toEqual({ saved: true });
  expect(shell.calls('navigator.share')).toEqual([
    { files: [{ name: 'song.m4a', type: 'audio/mp4', size: 2 }] },
  ]);
  sheetAnswers('AbortError');
  expect(await afterTap(save)).toEqual({ saved: false });
  sheetAnswers('DataError');
  await expect(afterTap(save)).rejects.toThrow();
});

test("a song is read through the own API, because its host doesn't let the web view read it", async () => {
  await signInAsNewAccount();
  sheetAnswers();
  const url = `${world.origin}/media/tunes/reference/2.wav`;
  await afterTap(() => saveRemoteFile({ url, fileName: 'song.wav', mimeType: 'audio/wav' }));
  expect(shell.calls('navigator.share').at(-1)).toMatchObject({ files: [{ name: 'song.wav' }] });
  const paths = (await world.calls()).map(({ path }) => path);
  expect(paths).toContain(`${SONG_PROXY}?source_url=${encodeURIComponent(url)}`);
});

test('a song that is still being read at the sign-out is not offered to the next account', async () => {
  await signInAsNewAccount();
  await world.addFault({ path: SONG_PROXY, held: true });
  await world.forgetCalls();
  const saved = saveRemoteFile({
    url: `${world.origin}/song.wav`,
    fileName: 'song.wav',
    mimeType: 'audio/wav',
  });
  await untilCalled(SONG_PROXY);
  disposeUserStores();
  await expect(saved).rejects.toThrow();
  await world.clearFaults();
});

test('a file that was ready too long after the tap stays on offer until it is saved or declined', async () => {
  sheetAnswers('NotAllowedError');
  const saved = save();
  await expect.element(page.getByText('文件已准备好')).toBeVisible();
  sheetAnswers('AbortError');
  await tap('继续');
  await expect.element(page.getByText('文件已准备好')).toBeVisible();
  sheetAnswers();
  await tap('继续');
  expect(await saved).toEqual({ saved: true });

  sheetAnswers('NotAllowedError');
  const declined = save();
  await tap('取消');
  expect(await declined).toEqual({ saved: false });
  expect(document.querySelector('[role=alertdialog]')).toBeNull();
});
