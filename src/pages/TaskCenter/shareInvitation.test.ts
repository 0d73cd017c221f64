import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { shareInvitation } from './shareInvitation';

interface Device {
  wechat?: string;
  sheetError?: string;
  isOffline?: boolean;
  /** What never answers. */
  stuck?: 'payload' | 'wechat';
}

const phone = vi.hoisted(() => ({ device: {} as Device, clipboard: null as string | null }));

vi.mock('@/lib/dom/copyText', () => ({
  async copyTextToClipboard(text: string | Promise<string>) {
    phone.clipboard = await text;
    return true;
  },
}));
vi.mock('@/platform/plugins/wechatShare', () => ({
  isWechatShareAvailable: () => phone.device.wechat !== undefined,
  wechatShare: async () => ({ result: phone.device.wechat }),
}));
vi.mock('@/services/works/shareLinks', () => ({
  async initWechatShare() {
    if (phone.device.stuck === 'wechat') await new Promise(() => {});
    return { installed: phone.device.wechat !== 'missing', supported: true };
  },
  async fetchInvitationSharePayload() {
    if (phone.device.isOffline) throw new TypeError('Failed to fetch');
    if (phone.device.stuck === 'payload') await new Promise(() => {});
    return { invite_url: '/fresh', wechat_payload: {} };
  },
}));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it.each<[Device, string | null, string | null]>([
  [{ wechat: 'ERR_APP_RESUMED' }, null, null],
  [{ wechat: 'ERR_USER_CANCEL' }, 'invite_share_cancelled', null],
  [{ wechat: 'ERR_SENT_FAILED' }, 'link_copied', '/fresh'],
  [{ wechat: 'missing', sheetError: 'AbortError' }, 'link_copied', '/fresh'],
  [{ sheetError: 'AbortError' }, 'invite_share_cancelled', null],
  [{ sheetError: 'DataError' }, 'link_copied', '/known'],
  [{ isOffline: true }, 'link_copied', '/known'],
  [{}, 'link_copied', '/fresh'],
  [{ stuck: 'payload', sheetError: 'AbortError' }, 'invite_share_cancelled', null],
  [{ stuck: 'payload' }, 'link_copied', '/known'],
  [{ stuck: 'wechat', wechat: 'ERR_OK' }, 'link_copied', '/known'],
])('on %o tells %s and copies %s', async (device, outcome, copied) => {
  Object.assign(phone, { device, clipboard: null });
  const share = () => Promise.reject(new DOMException('', device.sheetError));
  vi.stubGlobal('navigator', device.sheetError ? { share } : {});
  const shared = shareInvitation('/known');
  await vi.advanceTimersByTimeAsync(3000);
  expect([await shared, phone.clipboard]).toEqual([outcome, copied]);
});
