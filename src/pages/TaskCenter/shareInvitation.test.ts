import { afterEach, expect, it, vi } from 'vitest';
import { shareInvitation } from './shareInvitation';

interface Device {
  wechat?: string;
  sheetError?: string;
  isOffline?: boolean;
}

const phone = vi.hoisted(() => ({ device: {} as Device, clipboard: null as string | null }));

vi.mock('@/lib/dom/copyText', () => ({
  async copyTextToClipboard(text: string) {
    phone.clipboard = text;
    return true;
  },
}));
vi.mock('@/platform/plugins/wechatShare', () => ({
  isWechatShareAvailable: () => phone.device.wechat !== undefined,
  wechatShare: async () => ({ result: phone.device.wechat }),
}));
vi.mock('@/services/works/shareLinks', () => ({
  initWechatShare: async () => ({ installed: phone.device.wechat !== 'missing', supported: true }),
  async fetchInvitationSharePayload() {
    if (phone.device.isOffline) throw new TypeError('Failed to fetch');
    return { invite_url: '/fresh', wechat_payload: {} };
  },
}));

afterEach(() => void vi.unstubAllGlobals());

it.each<[Device, string | null, string | null]>([
  [{ wechat: 'ERR_APP_RESUMED' }, null, null],
  [{ wechat: 'ERR_USER_CANCEL' }, 'invite_share_cancelled', null],
  [{ wechat: 'ERR_SENT_FAILED' }, 'link_copied', '/fresh'],
  [{ wechat: 'missing', sheetError: 'AbortError' }, 'link_copied', '/fresh'],
  [{ sheetError: 'AbortError' }, 'invite_share_cancelled', null],
  [{ sheetError: 'NotAllowedError' }, 'link_copied', '/known'],
  [{ isOffline: true }, 'link_copied', '/known'],
  [{}, 'link_copied', '/fresh'],
])('on %o tells %s and copies %s', async (device, outcome, copied) => {
  Object.assign(phone, { device, clipboard: null });
  const share = () => Promise.reject(new DOMException('', device.sheetError));
  vi.stubGlobal('navigator', device.sheetError ? { share } : {});
  expect([await shareInvitation('/known'), phone.clipboard]).toEqual([outcome, copied]);
});
