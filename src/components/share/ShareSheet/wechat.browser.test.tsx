import { rendered } from '@testing/frames';
import { simulatePhoneShell } from '@testing/phoneShell';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import '@/app/styles/dialogs.css';

const shell = simulatePhoneShell();
const { signInAsNewAccount, world } = await import('@testing/world');
const { listPublicProfileWorks } = await import('@/services/works/profileWorks');
const { initWechatShare } = await import('@/services/works/shareLinks');
const { clearPrivacyConsent, savePrivacyConsent } = await import('@/services/account/privacyConsent');
const { ShareSheet } = await import('./ShareSheet');

let root: Root;
const onClose = vi.fn();

beforeEach(async () => {
  onClose.mockClear();
  await signInAsNewAccount();
  await world.forgetCalls();
  savePrivacyConsent('1');
  shell.answer('VesaroWechatShare.initialize', { gives: { installed: true, supported: true } });
  const [work] = await listPublicProfileWorks('image', 1);
  root = createRoot(document.body.appendChild(document.createElement('main')));
  root.render(<ShareSheet open targetId={work?.id} onClose={onClose} />);
});
afterEach(() => {
  root.unmount();
  document.body.replaceChildren();
});

const said = () => page.getByRole('status');
const shareToFriend = () => page.getByRole('button', { name: '微信好友' }).click();
const reports = async () =>
  (await world.calls()).filter((call) => call.path.endsWith('/sent')).map((call) => call.json);

test.each([
  ['ERR_USER_CANCEL', '已取消分享，可重新选择'],
  ['ERR_SENT_FAILED', '微信分享未完成，请重试或复制链接'],
])('%s shows a message and is reported', async (result, text) => {
  shell.answer('VesaroWechatShare.shareToWechat', { gives: { result, transaction: 't-1', errCode: -2 } });
  await shareToFriend();
  await expect.element(said()).toHaveTextContent(text);
  await vi.waitFor(async () =>
    expect(await reports()).toEqual([{ scene: 'session', result, transaction: 't-1' }]),
  );
  expect(onClose).not.toHaveBeenCalled();
});

test('a successful share closes the sheet', async () => {
  shell.answer('VesaroWechatShare.shareToWechat', {
    gives: { result: 'ERR_OK', transaction: 't', errCode: 0 },
  });
  await shareToFriend();
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(shell.calls('VesaroWechatShare.shareToWechat').at(-1)).toMatchObject({
    scene: 'session',
    webpageUrl: expect.stringContaining('/image-work/'),
    msgSignature: expect.stringMatching(/^[0-9a-f]{64}$/),
  });
  await vi.waitFor(async () => expect(await reports()).toHaveLength(1));
});

test('returning to the app without an answer ends the wait without a message', async () => {
  shell.answer('VesaroWechatShare.shareToWechat', { gives: () => new Promise(() => {}) });
  const before = shell.calls('VesaroWechatShare.shareToWechat').length;
  await shareToFriend();
  await vi.waitFor(() => expect(shell.calls('VesaroWechatShare.shareToWechat')).toHaveLength(before + 1));
  const active = (isActive: boolean) => shell.fire('App.appStateChange', { isActive });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  active(false);
  active(true);
  // The app is left again before the time is over, so the wait continues.
  active(false);
  await vi.advanceTimersByTimeAsync(900);
  vi.useRealTimers();
  await rendered();
  await expect.element(page.getByRole('button', { name: '准备中...' })).toBeDisabled();
  active(true);
  await expect.element(page.getByRole('button', { name: '微信好友' })).toBeEnabled();
  await expect.element(said()).toBeEmptyDOMElement();
  expect(await reports()).toEqual([]);
  expect(shell.listens('App.appStateChange')).toBe(false);
});

test("without WeChat the link is copied; without the user's consent WeChat isn't called", async () => {
  const copy = vi.spyOn(navigator.clipboard, 'write').mockResolvedValue();
  shell.answer('VesaroWechatShare.initialize', { gives: { installed: false, supported: false } });
  await shareToFriend();
  await expect.element(said()).toHaveTextContent('微信分享暂不可用，链接已复制');
  expect(copy).toHaveBeenCalledOnce();
  clearPrivacyConsent();
  await expect(initWechatShare()).rejects.toThrow('PRIVACY_CONSENT_REQUIRED');
});
