import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { listPublicProfileWorks } from '@/services/works/profileWorks';
import { readShareRef, saveShareRef } from '@/services/works/shareRefs';
import { ShareSheet, type ShareSheetProps } from './ShareSheet';
import '@/app/styles/dialogs.css';

let root: Root;
let workId: string;
const onClose = vi.fn();
const copied = vi.fn(async (_text: string) => {});

beforeEach(async () => {
  await world.clearFaults();
  await signInAsNewAccount();
  await world.forgetCalls();
  localStorage.removeItem('vesaro_wechat_share_refs_v1');
  workId = (await listPublicProfileWorks('image', 1))[0]!.id;
  for (const spy of [onClose, copied]) spy.mockClear();
  vi.spyOn(navigator.clipboard, 'write').mockImplementation(async ([item]) =>
    copied(await (await item!.getType('text/plain')).text()),
  );
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  root.unmount();
  document.body.replaceChildren();
  vi.restoreAllMocks();
  Reflect.deleteProperty(navigator, 'share');
});

const show = (props: Partial<ShareSheetProps> = {}) =>
  root.render(<ShareSheet open targetId={workId} onClose={onClose} {...props} />);
const option = (name: string) => page.getByRole('button', { name, exact: true });
const said = () => page.getByRole('status');
const requests = async (path: RegExp) => (await world.calls()).filter((call) => path.test(call.path));
const offerSystemShare = (share: () => Promise<void>) =>
  Object.defineProperty(navigator, 'share', { value: share, configurable: true });

test('without WeChat and a system sheet the link is copied and reported', async () => {
  show();
  await option('微信好友').click();
  await expect.element(said()).toHaveTextContent('微信分享暂不可用，链接已复制');
  expect(copied.mock.calls).toEqual([[expect.stringContaining(`/image-work/${workId}?share=`)]]);
  await vi.waitFor(async () =>
    expect(await requests(/\/sent$/)).toMatchObject([
      {
        status: 200,
        json: { scene: 'copy', result: 'ERR_OK', transaction: expect.stringMatching(/^web-copy-[\w-]{36}$/) },
      },
    ]),
  );

  show({ open: false });
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  show();
  await option('复制链接').click();
  await expect.element(said()).toHaveTextContent('链接已复制');
  expect(copied.mock.calls[1]).toEqual(copied.mock.calls[0]);
  expect(await requests(/share-links$/)).toHaveLength(1);
});

test('a retry requests the same link, even after reopening, and the next share a new one', async () => {
  await world.addFault({
    path: '*/share-links',
    times: 1,
    status: 503,
    body: { detail: { code: 'BUSY', message: '请稍等' } },
  });
  show();
  await option('微信朋友圈').click();
  await expect.element(said()).toHaveTextContent('请稍等');
  show({ open: false });
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  show();
  await world.addFault({ path: '*/share-links', times: 1, status: 200, body: {} });
  await option('复制链接').click();
  await expect.element(said()).toHaveTextContent('复制失败');
  expect(copied).not.toHaveBeenCalled();
  await option('微信朋友圈').click();
  await expect.element(said()).toHaveTextContent('链接已复制');
  await option('微信朋友圈').click();
  await vi.waitFor(() => expect(copied).toHaveBeenCalledTimes(2));
  const keys = (await requests(/share-links$/)).flatMap(({ json }) => {
    const { scene, idempotency_key } = json as Record<string, string>;
    return scene === 'timeline' ? idempotency_key : [];
  });
  expect(keys[1]).toBe(keys[0]);
  expect(keys[2]).not.toBe(keys[0]);
});

test('a link that the server no longer knows is created again', async () => {
  const expiresAt = new Date(Date.now() + 60_000).toISOString();
  saveShareRef({ shareId: crypto.randomUUID(), targetId: workId, expiresAt });
  show();
  await vi.waitFor(() => expect(readShareRef(workId)).toBeNull());
  await option('复制链接').click();
  await expect.element(said()).toHaveTextContent('链接已复制');
  expect(readShareRef(workId)).toMatchObject({ targetId: workId });
});

test('sharing with the system sheet closes this one, unless the user cancels', async () => {
  show();
  offerSystemShare(() => Promise.reject(new DOMException('', 'AbortError')));
  await option('微信好友').click();
  await expect.element(said()).toHaveTextContent('已取消分享');
  expect(onClose).not.toHaveBeenCalled();
  offerSystemShare(() => Promise.resolve());
  await option('微信好友').click();
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(copied).not.toHaveBeenCalled();
});

test('a sheet that is closed while the link is being created copies nothing', async () => {
  await world.addFault({ path: '/api/share-links', times: 1, held: true });
  show();
  await option('复制链接').click();
  await expect.element(option('准备中...')).toBeDisabled();
  // Safari would refuse it after the answer.
  expect(navigator.clipboard.write).toHaveBeenCalledOnce();
  await userEvent.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();
  show({ open: false });
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await world.letGo();
  await vi.waitFor(() => expect(readShareRef(workId)).not.toBeNull());
  expect(copied).not.toHaveBeenCalled();
  show({ canShare: false });
  await expect.element(page.getByText('该内容暂不可分享')).toBeVisible();
  expect(option('复制链接').query()).toBeNull();
});

test('the device stores the forty references that expire last', () => {
  const inSeconds = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString();
  localStorage.setItem(
    'vesaro_wechat_share_refs_v1',
    JSON.stringify({ old: { shareId: 's', targetId: 'old', expiresAt: inSeconds(-1) } }),
  );
  expect(readShareRef('old')).toBeNull();
  for (let place = 1; place <= 41; place++) {
    saveShareRef({ shareId: 's', targetId: `t${place}`, expiresAt: inSeconds(place * 60) });
  }
  expect(readShareRef('t1')).toBeNull();
  expect(readShareRef('t2')).not.toBeNull();
});
