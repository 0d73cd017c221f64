import { signInAsNewAccount } from '@testing/world';
import { beforeEach, expect, test, vi } from 'vitest';
import { getBffBaseUrl } from '@/platform/urls';
import { bffFetch } from '@/services/api/bffFetch';
import { mvImageItemOf } from './mvImageSources';
import { type MvImageVariant, NO_RETRY_DELAYS } from './mvImages';
import { createProxiedImageStore, type MvImageFetch } from './proxiedImageStore';

const imageReply = () => new Response(new Blob(['x'], { type: 'image/png' }));
const item = (id: string, signature = '') =>
  mvImageItemOf(id, `https://a.test/${id}.png?signature=${signature}`);

function imageList(fetchImage: MvImageFetch, variant: MvImageVariant = 'thumbnail') {
  const store = createProxiedImageStore();
  return {
    ...store,
    show: (...items: ReturnType<typeof item>[]) =>
      store.show(items, { fetchImage, variant, retryDelays: NO_RETRY_DELAYS }),
    images: store.state.getState,
  };
}

/** A fetch that is answered when the test says so, and rejects when it is aborted. */
function heldFetch() {
  const answers: (() => void)[] = [];
  const fetchImage = vi.fn<MvImageFetch>(
    (_url, { signal }) =>
      new Promise((resolve, reject) => {
        answers.push(() => resolve(imageReply()));
        signal.addEventListener('abort', reject);
      }),
  );
  return { answers, fetchImage };
}

beforeEach(async () => void (await signInAsNewAccount()));

test('a poll neither restarts a running load nor renders again', async () => {
  const { answers, fetchImage } = heldFetch();
  const list = imageList(fetchImage);
  list.show(item('a', 'first'), mvImageItemOf('pending', undefined));
  await expect.poll(() => answers).toHaveLength(1);
  list.show(item('a', 'second'));
  answers[0]!();
  await expect.poll(() => list.images().displayUrls.a).toMatch(/^blob:/);

  const shown = list.images();
  list.show(item('a', 'third'));
  expect(list.images()).toBe(shown);
  expect(fetchImage).toHaveBeenCalledOnce();
});

test('a failed image waits for its retry', async () => {
  const fetchImage = vi
    .fn<MvImageFetch>(async () => imageReply())
    .mockRejectedValueOnce(new Error('offline'));
  const list = imageList(fetchImage);
  list.show(item('b'));
  await expect.poll(() => list.images().failedIds).toEqual({ b: true });
  list.show(item('b'));
  expect(list.images().failedIds).toEqual({ b: true });
  list.retry('b');
  await expect.poll(list.images).toEqual({ displayUrls: { b: expect.any(String) }, failedIds: {} });
});

test('a replaced image stays until the new one has loaded, but not if that fails', async () => {
  const { answers, fetchImage } = heldFetch();
  const list = imageList(fetchImage, 'original');
  const show = (name: string) => list.show({ ...item(name), id: 'lead' });
  const urlNow = () => list.images().displayUrls.lead;
  show('d1');
  await expect.poll(() => answers).toHaveLength(1);
  answers[0]!();
  await expect.poll(urlNow).toMatch(/^blob:/);
  const former = urlNow();
  show('d2');
  await expect.poll(() => answers).toHaveLength(2);
  expect(urlNow()).toBe(former);
  answers[1]!();
  await expect.poll(urlNow).not.toBe(former);
  await expect(fetch(former!)).rejects.toThrow();

  fetchImage.mockRejectedValueOnce(new Error('offline'));
  show('d3');
  await expect.poll(list.images).toEqual({ displayUrls: {}, failedIds: { lead: true } });
});

test('closing a viewer releases its own images, but not those of another one', async () => {
  const { answers, fetchImage } = heldFetch();
  const [closing, staying] = [
    imageList(fetchImage, 'original'),
    imageList(async () => imageReply(), 'original'),
  ];
  closing.show(item('c'));
  staying.show(item('c'));
  await expect.poll(() => answers).toHaveLength(1);
  closing.clear();
  await expect.poll(() => staying.images().displayUrls.c).toMatch(/^blob:/);
  expect(closing.images()).toEqual({ displayUrls: {}, failedIds: {} });

  const url = staying.images().displayUrls.c!;
  staying.show();
  await expect(fetch(url)).rejects.toThrow();
});

test("the proxy serves the services' own images and no others", async () => {
  const list = imageList(bffFetch);
  list.show(mvImageItemOf('own', `${getBffBaseUrl()}/media/covers/sea.png`), item('outside'));
  await expect
    .poll(list.images)
    .toEqual({ displayUrls: { own: expect.any(String) }, failedIds: { outside: true } });
});
