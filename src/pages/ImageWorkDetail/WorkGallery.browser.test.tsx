/*
 * Renders the gallery in a browser with an image whose full and thumbnail files are both missing.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import type { ProfileWork } from '@/services/works/profileWorks';
import { WorkGallery } from './WorkGallery';

test('an image that fails to load is not shown as a broken one', async () => {
  const images = [{ url: '/gone.png', thumb_url: '/gone-too.png' }];
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  onTestFinished(() => root.unmount());
  root.render(
    <WorkGallery work={{ id: 'work', metadata: { images } } as unknown as ProfileWork} title="T" />,
  );
  // The text appears only after both addresses have failed in turn, so this waiting check must
  // precede the immediate one.
  await expect.element(page.getByText('图')).toBeVisible();
  expect(document.querySelector('img')).toBeNull();
});
