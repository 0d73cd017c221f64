import { within } from '@/lib/async/timeLimit';
import { copyTextToClipboard } from '@/lib/dom/copyText';
import { isWechatShareAvailable, type WechatSharePayload, wechatShare } from '@/platform/plugins/wechatShare';
import { fetchInvitationSharePayload, initWechatShare } from '@/services/works/shareLinks';

/** Browsers let a page copy or share only for about five seconds after a tap. */
const PREPARATION_LIMIT_MS = 3000;

/**
 * The key of the text that reports the outcome; null if the share sheet or WeChat has reported it already.
 */
type ShareOutcome = 'invite_share_cancelled' | 'invite_share_failed' | 'link_copied' | 'copy_failed' | null;

const copyLink = async (url: string, failure: ShareOutcome = 'copy_failed'): Promise<ShareOutcome> =>
  (await copyTextToClipboard(url)) ? 'link_copied' : failure;

async function shareByWechat(payload: WechatSharePayload, url: string): Promise<ShareOutcome> {
  const { result } = await wechatShare('session', payload);
  if (result === 'ERR_OK' || result === 'ERR_APP_RESUMED') return null;
  return result === 'ERR_USER_CANCEL' ? 'invite_share_cancelled' : copyLink(url);
}

/** Shares through WeChat if available, or else the system's share sheet. The clipboard is the last resort. */
export async function shareInvitation(fallbackUrl: string): Promise<ShareOutcome> {
  try {
    const wechat = isWechatShareAvailable() ? initWechatShare() : null;
    const prepared = Promise.all([fetchInvitationSharePayload(), wechat]);
    const ready = await within(PREPARATION_LIMIT_MS, prepared, () => null);
    if (!ready) return await copyLink(fallbackUrl);
    const [{ invite_url: url, wechat_payload: payload }, state] = ready;
    if (state)
      return await (state.installed && state.supported ? shareByWechat(payload, url) : copyLink(url));
    if (typeof navigator.share !== 'function') return await copyLink(url);
    await navigator.share({ title: payload.title, text: payload.description, url });
    return null;
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return 'invite_share_cancelled';
    return copyLink(fallbackUrl, 'invite_share_failed');
  }
}
