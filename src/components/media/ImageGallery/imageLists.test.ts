import { beforeEach, expect, test, vi } from 'vitest';
import { type GeneratedImage, listGeneratedImages } from '@/services/vault/roleImages';
import { createImageLists } from './imageLists';

vi.mock('@/services/vault/roleImages', () => ({
  IMAGE_PAGE_SIZE: 24,
  listGeneratedImages: vi.fn(),
  listUploadedImages: async () => ({ rows: [], hasMore: false }),
}));

/** Simulates the server's list, newest first. Each page is cut from the list's current content. */
function serve(count: number, pageSize = 24) {
  const images = Array.from({ length: count }, (_, i): GeneratedImage => {
    return { id: String(i), image_url: '', created_at: '', metadata: {} };
  });
  vi.mocked(listGeneratedImages).mockImplementation(async (_, page) => ({
    rows: images.slice((page - 1) * pageSize, page * pageSize),
    hasMore: images.length > page * pageSize,
  }));
  return images;
}

const loadAll = async (lists: ReturnType<typeof createImageLists>) => {
  for (let round = 0; round < 10 && lists.state().generated.hasMore; round++) {
    lists.loadMore('generated');
    await vi.waitFor(() => expect(lists.state().generated.loadingMore).toBe(false));
  }
  return lists.state().generated.rows.map(({ id }) => id);
};

beforeEach(() => void vi.mocked(listGeneratedImages).mockReset());

test.each([
  [
    'deleted',
    (images: GeneratedImage[], remove: (id: string) => void) => {
      for (const { id } of images.splice(3, 5)) remove(id);
    },
  ],
  [
    'added elsewhere',
    (images: GeneratedImage[]) => {
      images.unshift({ ...images[0]!, id: 'new' });
    },
  ],
])('no image is missed when some are %s between two pages', async (_, happen) => {
  const images = serve(70);
  const lists = createImageLists('mv');
  await lists.load();
  happen(images, (id) => lists.remove('generated', id));
  const known = images.filter(({ id }) => id !== 'new').map(({ id }) => id);
  expect(await loadAll(lists)).toEqual(known);
});

test('a list is read to its end even if the pages are shorter than requested', async () => {
  serve(200, 20);
  const lists = createImageLists('mv');
  await lists.load();
  expect(await loadAll(lists)).toHaveLength(200);
  expect(listGeneratedImages).toHaveBeenCalledTimes(10);
});

test('paging ends when the server keeps returning the same images', async () => {
  const images = serve(24);
  vi.mocked(listGeneratedImages).mockResolvedValue({ rows: images, hasMore: true });
  const lists = createImageLists('mv');
  await lists.load();
  expect(await loadAll(lists)).toHaveLength(24);
  expect(listGeneratedImages).toHaveBeenCalledTimes(3);
});

test('a failed page is read at the next opening or retry, and never looks like an empty list', async () => {
  serve(30);
  vi.mocked(listGeneratedImages).mockRejectedValueOnce(new TypeError());
  const lists = createImageLists('mv');
  await lists.load();
  expect(lists.state()).toMatchObject({ loaded: true, generated: { failed: true, rows: [] } });
  await lists.load();
  expect(lists.state().generated).toMatchObject({ failed: false, hasMore: true });

  vi.mocked(listGeneratedImages).mockRejectedValueOnce(new TypeError());
  lists.loadMore('generated');
  await vi.waitFor(() => expect(lists.state().generated.failed).toBe(true));
  await lists.retry();
  expect(lists.state().generated.rows).toHaveLength(30);
});

test('a refresh takes over what other devices have changed, but undoes nothing that was done meanwhile', async () => {
  const images = serve(40);
  const lists = createImageLists('mv');
  await lists.load();
  await loadAll(lists);
  images.splice(30, 1);
  images.unshift({ ...images[0]!, id: 'new' });
  const refresh = lists.refresh();
  lists.remove('generated', '1');
  lists.markSaved('2', '');
  images[3] = { ...images[3]!, metadata: { status: 'saved' } };
  await refresh;

  const { rows } = lists.state().generated;
  const ids = images.map(({ id }) => id).filter((id) => id !== '1');
  expect(rows.map(({ id }) => id)).toEqual(ids);
  expect(rows.find(({ id }) => id === '2')!.metadata.status).toBe('saved');
});
