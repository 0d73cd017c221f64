/*
 * Checks in a browser that the image hook and the scene image component work together: an image
 * served by the backend appears, and a later URL that fails is flagged under its item's id and
 * leaves no picture behind.
 */
import { signInAsNewAccount } from '@testing/world';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { getBffBaseUrl } from '@/platform/urls';
import { mvImageItemOf } from '@/services/mv/mvImageSources';
import { MvSceneImage } from './MvSceneImage';
import { useMvProxiedImages } from './useMvProxiedImages';

function Card({ url }: { url: string }) {
  const { displayUrls, failedIds } = useMvProxiedImages([mvImageItemOf('scene', url)]);
  return (
    <div data-failed={failedIds.scene}>
      <MvSceneImage src={displayUrls.scene} loading="eager" />
    </div>
  );
}

test('a card shows its image once loaded, and the placeholder when the next one fails', async () => {
  await signInAsNewAccount();
  const host = document.createElement('div');
  const root = createRoot(host);
  onTestFinished(() => root.unmount());
  const show = (url: string) =>
    root.render(
      <StrictMode>
        <Card url={url} />
      </StrictMode>,
    );

  show(`${getBffBaseUrl()}/media/covers/sea.png`);
  await expect.poll(() => host.querySelector('.is-loaded img')).not.toBeNull();
  show('https://outside.test/image.png');
  // React omits the attribute while the value is undefined, so its presence marks the failure. A
  // missing `img` alone could also mean that the new URL is still loading.
  await expect.poll(() => host.querySelector('[data-failed]')).not.toBeNull();
  expect(host.querySelector('img, .is-loaded')).toBeNull();
});
