import { shareBySystem } from '@/components/share/systemShare/systemShare';
import { within } from '@/lib/async/timeLimit';
import { copyTextToClipboard } from '@/lib/dom/copyText';
import { isWechatShareAvailable, wechatShare } from '@/platform/plugins/wechatShare';
import { fetchInvitationSharePayload, initWechatShare } from '@/services/works/shareLinks';

/** Browsers let a page copy or share only for about five seconds after a tap. */
const PREPARATION_LIMIT_MS = 3000;

/**
 * The key of the text that reports the outcome; null if the share sheet or WeChat has reported it already.
 */
type ShareOutcome = 'invite_share_cancelled' | 'invite_share_failed' | 'link_copied' | 'copy_failed' | null;

const copyLink = async (
  url: string | Promise<string>,
  failure: ShareOutcome = 'copy_failed',
): Promise<ShareOutcome> => ((await copyTextToClipboard(url)) ? 'link_copied' : failure);

/** What WeChat needs for the invitation, and whether it is there; null if that can't be had in time. */
const prepare = () =>
  within(
    PREPARATION_LIMIT_MS,
    Promise.all([fetchInvitationSharePayload(), initWechatShare()]),
    () => null,
  ).catch(() => null);

/** Shares through WeChat if available, or else the system's share sheet. The clipboard is the last resort. */
export async function shareInvitation(knownUrl: string): Promise<ShareOutcome> {
  const preparation = prepare();
  const url = preparation.then((ready) => ready?.[0].invite_url ?? knownUrl);
  // Safari refuses to copy after a request, so the link is promised at once.
  if (!isWechatShareAvailable() && typeof navigator.share !== 'function') return copyLink(url);
  const [invitation, wechat] = (await preparation) ?? [];
  try {
    if (!isWechatShareAvailable()) {
      const { title, description: text } = invitation?.wechat_payload ?? {};
      return (await shareBySystem({ title, text, url: await url })) ? null : 'invite_share_cancelled';
    }
    if (!invitation || !wechat?.installed || !wechat.supported) return copyLink(url);
    const { result } = await wechatShare('session', invitation.wechat_payload);
    if (result === 'ERR_OK' || result === 'ERR_APP_RESUMED') return null;
    return result === 'ERR_USER_CANCEL' ? 'invite_share_cancelled' : copyLink(url);
  } catch {
    return copyLink(knownUrl, 'invite_share_failed');
  }
}
