import { rendered } from '@testing/frames';
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { restInsert } from '@/services/api/backendRest';
import { restStorageUpload } from '@/services/api/backendStorage';
import type { TestAccount } from '../../../../cloud/controls/client';
import { ImageGallery, type ImageGalleryProps } from './ImageGallery';
import '@/app/styles/tokens.css';
import '@/app/styles/dialogs.css';

let me: TestAccount;
let root: Root;
const onStats = vi.fn();
beforeEach(async () => {
  await world.clearFaults();
  me = await signInAsNewAccount();
  await world.forgetCalls();
  onStats.mockClear();
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  root.unmount();
  document.body.replaceChildren();
});

const show = (props: Partial<ImageGalleryProps> = {}) =>
  root.render(<ImageGallery open onStats={onStats} {...props} />);
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const cards = () => [...document.querySelectorAll<HTMLElement>('.ag-grid:not(.ag-skeleton) .ag-card')];
const cardCount = (count: number) => vi.waitFor(() => expect(cards()).toHaveLength(count));
const openCard = async (index: number) => {
  const card = () => cards()[index]?.querySelector<HTMLButtonElement>('.ag-card-open:enabled');
  await vi.waitFor(() => expect(card()).toBeTruthy());
  card()!.click();
};

/** Creates uploaded images, the newest one a day old. */
async function upload(count: number): Promise<string[]> {
  const image = await (await fetch(`${world.origin}/media/covers/up.png`)).blob();
  const storage_key = `${me.session.user.id}/up.png`;
  await restStorageUpload('vault-images', storage_key, image, 'image/png');
  const rows = Array.from({ length: count }, (_, i) => ({
    id: crypto.randomUUID(),
    user_id: me.profileId,
    storage_key,
    content_hash: String(i),
    created_at: new Date(Date.now() - 86_400_000 - i * 1000).toISOString(),
  }));
  await restInsert('vault_image_assets', rows, { returning: 'minimal' });
  return rows.map(({ id }) => id);
}

test('a pending image is saved; a full vault says so', async () => {
  show();
  await cardCount(5);
  await vi.waitFor(() =>
    expect(onStats).toHaveBeenLastCalledWith({ total: 5, pending: 1, saved: 4, hasMore: false }),
  );

  const detail = { code: 'MEMBERSHIP_GRID_INSUFFICIENT', message: 'no room' };
  await world.addFault({ path: '/api/role/image/save', times: 1, status: 402, body: { ok: false, detail } });
  await button('保存').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('创作仓库容量不足');

  await button('保存').click();
  await expect.element(button('保存')).not.toBeInTheDocument();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await vi.waitFor(() =>
    expect(onStats).toHaveBeenLastCalledWith({ total: 5, pending: 0, saved: 5, hasMore: false }),
  );
});

test('the filter menu narrows the grid, and closes with a tap beside it', async () => {
  await upload(2);
  show({ scope: 'image' });
  await cardCount(6);
  await button('全部').click();
  document.querySelector('.ag-grid')!.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  await expect.element(page.getByRole('menu')).not.toBeInTheDocument();
  await button('全部').click();
  await page.getByRole('menuitemradio', { name: '上传图片' }).click();
  await cardCount(2);
  await expect.element(button('上传图片')).toHaveFocus();
  await expect.element(page.getByText('2 张')).toBeVisible();
});

test("an image in use can't be deleted; another one is deleted after a confirmation", async () => {
  const [id] = await upload(1);
  await restInsert(
    'vault_canvas_images',
    { user_id: me.profileId, image_asset_id: id },
    { returning: 'minimal' },
  );
  show({ scope: 'image' });
  await cardCount(5);
  await openCard(4);
  await button('删除图片').click();
  await expect.element(page.getByText(/图片已在DOZI时匣画布中使用/)).toBeVisible();
  await button('我知道了').click();
  await button('关闭').click();

  await openCard(0);
  await button('删除图片').click();
  await button('确认删除').click();
  await cardCount(4);
  expect(document.querySelector('.ag-viewer')).toBeNull();
  expect((await world.calls()).filter(({ method }) => method === 'DELETE')).toHaveLength(1);
});

test('an expired original can not be downloaded', async () => {
  show({ scope: 'image' });
  await cardCount(4);
  await openCard(0);
  await world.advanceClock(25 * 3_600_000);
  await button('下载生成图片').click();
  await expect.element(page.getByText('图片原图已失效，无法下载')).toBeVisible();
  await world.advanceClock(-25 * 3_600_000);
});

test('a long list grows page by page, and requests each page once', async () => {
  await upload(60);
  show({ scope: 'image', selectionMode: true, selectionSources: 'uploaded' });
  await vi.waitFor(() => expect(cards().length).toBeGreaterThanOrEqual(24));
  const main = document.querySelector('main')!;
  await vi.waitFor(() => {
    main.scrollIntoView({ block: 'end' });
    expect(cards()).toHaveLength(60);
  });
  const asked = (await world.calls()).filter(({ path }) =>
    path.startsWith('/rest/v1/vault_image_assets?select=*'),
  );
  expect(asked.map(({ path }) => new URLSearchParams(path).get('offset'))).toEqual(['0', '24', '48']);

  show({ scope: 'image', selectionMode: true, selectionSources: 'uploaded', open: false });
  await cardCount(0);
  window.scrollTo(0, 0);
  show({ scope: 'image', selectionMode: true, selectionSources: 'uploaded' });
  await cardCount(24);
});

test("a failed load isn't repeated automatically", async () => {
  await upload(30);
  const warned = vi.spyOn(console, 'warn');
  await world.addFault({ path: '/rest/v1/vault_image_assets?*offset=24', status: 500 });
  show({ selectionMode: true, selectionSources: 'uploaded' });
  await vi.waitFor(() => expect(cards()).toHaveLength(24));
  const asked = async () => (await world.calls()).filter(({ path }) => path.includes('offset=24')).length;
  document.querySelector('main')!.scrollIntoView({ block: 'end' });
  await vi.waitFor(() =>
    expect(warned).toHaveBeenCalledWith('[ImageGallery] fetch uploaded failed:', expect.anything()),
  );
  await rendered();
  expect(await asked()).toBe(1);
});

test('picking returns the URL of a saved image, and an object URL for an uploaded one', async () => {
  const [id] = await upload(1);
  const onSelectImage = vi.fn();
  show({ selectionMode: true, selectionSources: 'all', onSelectImage });
  await cardCount(5);
  expect(button('选为封面').query()).toBeNull();
  cards()[4]!.click();
  await button('选为封面').click();
  await vi.waitFor(() =>
    expect(onSelectImage).toHaveBeenCalledWith(expect.stringMatching(/^blob:/), id, 'uploaded'),
  );
  const image = await (await fetch(onSelectImage.mock.calls[0]![0])).blob();
  expect(image.type).toBe('image/png');
  cards()[0]!.click();
  await button('选为封面').click();
  await vi.waitFor(() => expect(onSelectImage.mock.lastCall?.[0]).toMatch(/^http.*first-2\.png$/));
});

test('object URLs of cards are revoked with them; those of the cache are kept', async () => {
  await upload(2);
  const made = vi.spyOn(URL, 'createObjectURL');
  const revoked = vi.spyOn(URL, 'revokeObjectURL');
  const shown = () => [...document.querySelectorAll<HTMLImageElement>('.ag-card img')].map(({ src }) => src);
  show({ selectionMode: true, selectionSources: 'uploaded' });
  await vi.waitFor(() => expect(shown().filter((src) => src.startsWith('blob:'))).toHaveLength(2));
  const own = shown();
  root.render(null);
  await vi.waitFor(() => expect(revoked.mock.calls.flat()).toEqual(expect.arrayContaining(own)));

  show({ selectionMode: true, selectionSources: 'uploaded', strictThumbnailCards: true });
  await vi.waitFor(() => expect(shown().filter((src) => src.startsWith('blob:'))).toHaveLength(2));
  const cached = shown();
  root.render(null);
  await cardCount(0);
  await rendered();
  expect(revoked.mock.calls.flat().filter((url) => cached.includes(url as string))).toEqual([]);
  expect(made).toHaveBeenCalled();
  vi.restoreAllMocks();
});
