import { simulatePhoneShell } from '@testing/phoneShell';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';

const shell = simulatePhoneShell({}, 'ios');
const { saveFile } = await import('./saveFile');

const sheetAnswers = (code?: string) => shell.answer('navigator.share', code ? { refuses: '', code } : {});
const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
const save = () => saveFile(new Blob(['la'], { type: 'audio/mp4' }), 'song.m4a');

/** The share sheet opens only after a real tap. */
async function saveByTap() {
  const button = document.body.appendChild(document.createElement('button'));
  button.textContent = 'save';
  const outcome = new Promise<object>((resolve, reject) => {
    button.onclick = () => save().then(resolve, reject);
  });
  outcome.catch(() => {});
  await tap('save');
  button.remove();
  return outcome;
}

test("an iPhone's share sheet gets nothing but the file, and closing it saves nothing", async () => {
  expect(await saveByTap()).toEqual({ saved: true });
  expect(shell.calls('navigator.share')).toEqual([
    { files: [{ name: 'song.m4a', type: 'audio/mp4', size: 2 }] },
  ]);
  sheetAnswers('AbortError');
  expect(await saveByTap()).toEqual({ saved: false });
  sheetAnswers('DataError');
  await expect(saveByTap()).rejects.toThrow();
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
