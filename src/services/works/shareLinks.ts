import { within } from '@/lib/async/timeLimit';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { asRecord, isRecord } from '@/lib/values';
import {
  isWechatShareAvailable,
  VesaroWechatShare,
  type WechatScene,
  type WechatSharePayload,
  type WechatShareResult,
  type WechatState,
} from '@/platform/plugins/wechatShare';
import { readPrivacyConsent } from '@/services/account/privacyConsent';
import { bffFetch } from '@/services/api/bffFetch';

/** The public link of a published work. */
export interface ShareLink {
  share_id: string;
  share_url: string;
  /** ISO 8601. */
  expires_at: string;
  wechat_payload: WechatSharePayload;
}

export interface InvitationSharePayload {
  invite_url: string;
  wechat_payload: WechatSharePayload;
}

/** Where a link goes; "copy" also stands for the system's share sheet. */
export type ShareScene = WechatScene | 'copy';

class ShareApiError extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

const WECHAT_START_LIMIT_MS = 3000;
const SERVICE_UNAVAILABLE = '分享服务暂不可用';

async function readShareReply<Reply>(response: Response): Promise<Reply> {
  const body: unknown = await response.json().catch(() => null);
  if (response.ok && isRecord(body)) return body as Reply;
  const { detail } = asRecord(body);
  const { code, message } = asRecord(detail);
  const told = [message, detail].find((text) => typeof text === 'string');
  throw new ShareApiError(
    typeof code === 'string' ? code : `HTTP_${response.status}`,
    typeof told === 'string' ? told : SERVICE_UNAVAILABLE,
  );
}

/** Rejects a reply without a URL; otherwise users would send "undefined" to their friends. */
async function readShareLink(response: Response): Promise<ShareLink> {
  const link = await readShareReply<ShareLink>(response);
  if (!link.share_url) throw new ShareApiError('SHARE_LINK_MISSING', SERVICE_UNAVAILABLE);
  return link;
}

const sharePath = (shareId: string): string => `/api/share-links/${encodeURIComponent(shareId)}`;

/** Repeated requests with the same key return the same link. */
export const newShareIdempotencyKey = randomUuid;

export const createShareLink = async (
  targetId: string,
  scene: ShareScene,
  idempotencyKey = newShareIdempotencyKey(),
): Promise<ShareLink> =>
  readShareLink(
    await bffFetch('/api/share-links', {
      json: {
        target_type: 'profile_work',
        target_id: targetId,
        scene,
        idempotency_key: idempotencyKey,
      },
    }),
  );

export const getShareLink = async (shareId: string): Promise<ShareLink> =>
  readShareLink(await bffFetch(sharePath(shareId)));

export const fetchInvitationSharePayload = async (): Promise<InvitationSharePayload> =>
  readShareReply(await bffFetch('/api/invitations/share-payload', { method: 'POST' }));

export async function reportShareResult(
  shareId: string,
  scene: ShareScene,
  { transaction, result }: Pick<WechatShareResult, 'transaction' | 'result'>,
): Promise<void> {
  const response = await bffFetch(`${sharePath(shareId)}/sent`, {
    json: { transaction, scene, result },
  });
  if (!response.ok) await readShareReply(response);
}

/** Reports a link that was shared in another way than through WeChat. */
export const reportFallbackShare = (shareId: string, scene: ShareScene): Promise<void> =>
  reportShareResult(shareId, scene, { transaction: `web-${scene}-${randomUuid()}`, result: 'ERR_OK' });

/** Whether WeChat can take a share. Its SDK isn't called before the user has accepted the privacy policy. */
export async function initWechatShare(): Promise<WechatState> {
  if (!isWechatShareAvailable()) return { installed: false, supported: false };
  if (!readPrivacyConsent()) throw new Error('PRIVACY_CONSENT_REQUIRED');
  return within(WECHAT_START_LIMIT_MS, VesaroWechatShare.initialize(), () => ({
    installed: true,
    supported: false,
  }));
}
