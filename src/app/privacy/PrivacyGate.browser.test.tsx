import { untilCalled, world } from '@testing/world';
import type { ReactNode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { readPrivacyConsent, savePrivacyConsent } from '@/services/account/privacyConsent';
import { PrivacyGate } from './PrivacyGate';

let root: Root;
let place: HTMLElement;
const shows = (text: string) => expect.poll(() => place.textContent).toContain(text);

async function press(label: string): Promise<void> {
  const button = () => [...place.querySelectorAll('button')].find(({ textContent }) => textContent === label);
  await vi.waitFor(() => expect(button()).toBeDefined());
  button()!.click();
}

function open(app: ReactNode = 'the app'): void {
  place = document.body.appendChild(document.createElement('div'));
  root = createRoot(place);
  root.render(<PrivacyGate onShown={() => {}}>{app}</PrivacyGate>);
}

beforeEach(async () => {
  localStorage.removeItem('vesaro_privacy_consent_v1');
  await world.clearFaults();
});
afterEach(() => {
  root.unmount();
  place.remove();
});

test('the app waits for the consent, which is still valid at the next start', async () => {
  open();
  await expect.poll(() => place.querySelectorAll('.markdown-text h2').length).toBeGreaterThan(3);
  expect(place.textContent).not.toContain('the app');
  await press('同意并继续');
  await expect.poll(() => place.textContent).toBe('the app');
  expect(readPrivacyConsent()).toMatchObject({ version: '1.0', platform: 'web' });
  root.unmount();
  open();
  await expect.poll(() => place.textContent).toBe('the app');
});

test('while the app loads, accepting again is disabled, and the user can still reject', async () => {
  let arrive = (_app: string) => {};
  open(new Promise<string>((resolve) => (arrive = resolve)));
  await press('同意并继续');
  await expect.poll(() => place.querySelector('.privacy-gate-primary:disabled')).not.toBeNull();
  await press('拒绝并退出');
  await shows('未同意前无法使用 VESARO');
  arrive('the app');
  await press('重新查看');
  await press('同意并继续');
  await expect.poll(() => place.textContent).toBe('the app');
});

test('a refusal revokes an earlier consent', async () => {
  savePrivacyConsent('0.9');
  open();
  await press('拒绝并退出');
  await shows('未同意前无法使用 VESARO');
  expect(readPrivacyConsent()).toBeNull();
  await press('重新查看');
  await shows('请先阅读隐私政策');
});

const policy = { slug: 'privacy', title: 'Policy', version: '2', content: 'Text', is_active: true };
test.each([
  ['a policy without a text', { data: [{ ...policy, content: ' ' }] }, 'privacy_policy_unavailable'],
  ['one that no longer holds', { data: [{ ...policy, is_active: false }] }, 'privacy_policy_unavailable'],
  ['no list', {}, 'APP 协议加载失败'],
])('%s keeps the app closed, until a retry brings one', async (_, body, text) => {
  await world.addFault({ path: '/api/app/agreements', status: 200, body });
  open();
  await shows(text);
  await world.clearFaults();
  await press('重新加载');
  await shows('请先阅读隐私政策');
});

test('a policy that takes long to arrive still opens the app for those who have accepted it', async () => {
  savePrivacyConsent('1.0');
  await world.forgetCalls();
  await world.addFault({ path: '/api/app/agreements', held: true });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  open();
  await untilCalled('/api/app/agreements');
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await shows('网络连接已断开');
  await world.letGo();
  await expect.poll(() => place.textContent).toBe('the app');
});

test("a consent that can't be stored doesn't count", async () => {
  open();
  await shows('请先阅读隐私政策');
  const blocked = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('blocked');
  });
  await press('同意并继续');
  blocked.mockRestore();
  await shows('设备无法保存同意状态');
});
