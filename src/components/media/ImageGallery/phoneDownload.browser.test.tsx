import { simulatePhoneShell } from '@testing/phoneShell';
import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';

const shell = simulatePhoneShell({
  'VesaroFileSave.save': { gives: { saved: true, location: '相册/VESARO' } },
});
const { signInAsNewAccount } = await import('@testing/world');
const { ImageGallery } = await import('./ImageGallery');

test('on the phone a download goes into its photo library, and a refusal is shown', async () => {
  await signInAsNewAccount();
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  root.render(<ImageGallery open scope="image" />);
  const download = page.getByRole('button', { name: '下载生成图片' });
  await expect.poll(() => document.querySelector('.ag-card-open:enabled')).toBeTruthy();
  document.querySelector<HTMLElement>('.ag-card-open:enabled')!.click();
  await download.click();
  await expect.element(page.getByText('下载完成，已保存到 相册/VESARO')).toBeVisible();
  expect(shell.calls('VesaroFileSave.save')).toEqual([
    expect.objectContaining({
      collection: 'pictures',
      mimeType: 'image/png',
      fileName: expect.stringMatching(/\.png$/),
    }),
  ]);

  shell.answer('VesaroFileSave.save', { gives: { saved: false, location: '' } });
  await download.click();
  await expect.element(page.getByText('图片下载失败，请稍后重试')).toBeVisible();
  root.unmount();
});
