import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { copyTextToClipboard } from '@/lib/dom/copyText';
import { useLatest } from '@/lib/react/useLatest';
import {
  isWechatShareAvailable,
  type WechatScene,
  type WechatShareResult,
  wechatShare,
} from '@/platform/plugins/wechatShare';
import { errorText } from '@/services/api/errorText';
import {
  createShareLink,
  getShareLink,
  initWechatShare,
  newShareIdempotencyKey,
  reportFallbackShare,
  reportShareResult,
  type ShareLink,
  type ShareScene,
} from '@/services/works/shareLinks';
import { readShareRef, removeShareRef, saveShareRef } from '@/services/works/shareRefs';
import { shareBySystem } from '../systemShare/systemShare';

export type ShareChannel = 'wechat-friend' | 'wechat-moments' | 'copy';

const SHARE_TARGET_UNAVAILABLE = 'SHARE_TARGET_UNAVAILABLE';

/** The link of an earlier share, or null. A link that the server no longer knows is forgotten. */
async function restoreLink(targetId: string): Promise<ShareLink | null> {
  const ref = readShareRef(targetId);
  if (!ref) return null;
  try {
    return await getShareLink(ref.shareId);
  } catch {
    if (readShareRef(targetId)?.shareId === ref.shareId) removeShareRef(targetId);
    return null;
  }
}

/** The report is only for the server's statistics, so a failure doesn't affect the share. */
const reportFallback = (shareId: string, scene: ShareScene): void => {
  reportFallbackShare(shareId, scene).catch((error) =>
    console.error('[WechatShare] successful fallback reporting failed:', error),
  );
};

/** The idempotency key of each scene's last attempt, kept until its link has been created. */
export type IdempotencyKeys = Map<ShareScene, string>;

interface SharingOptions {
  targetId: string | null | undefined;
  canShare: boolean;
  idempotencyKeys: IdempotencyKeys;
  onClose: () => void;
}

/** The logic of the open sheet for one work. Only one channel can be used at a time. */
export function useSharing({ targetId, canShare, idempotencyKeys, onClose }: SharingOptions) {
  const { t } = useTranslation();
  const [status, setStatus] = useState('');
  const [busyChannel, setBusyChannel] = useState<ShareChannel | null>(null);
  const currentLink = useRef<Promise<ShareLink | null>>(null);
  const isOpen = useRef(false);
  const onCloseNow = useLatest(onClose);

  useEffect(() => {
    isOpen.current = true;
    if (isWechatShareAvailable()) initWechatShare().catch(() => {});
    if (targetId) currentLink.current = restoreLink(targetId);
    return () => {
      isOpen.current = false;
    };
  }, [targetId]);

  const close = () => {
    if (isOpen.current) onCloseNow.current();
  };

  /** Rejects if the sheet is closed meanwhile. */
  const createLink = async (scene: ShareScene): Promise<ShareLink> => {
    if (!targetId || !canShare) throw new Error(SHARE_TARGET_UNAVAILABLE);
    // A repeated attempt requests the same link, in case only the answer was lost.
    const key = idempotencyKeys.get(scene) ?? newShareIdempotencyKey();
    idempotencyKeys.set(scene, key);
    const link = await createShareLink(targetId, scene, key);
    idempotencyKeys.delete(scene);
    saveShareRef({ shareId: link.share_id, targetId, expiresAt: link.expires_at });
    currentLink.current = Promise.resolve(link);
    if (!isOpen.current) throw new Error('closed');
    return link;
  };

  /** Must be called within the tap, and not after a request: Safari then refuses to copy. */
  const copy = async (
    link: Promise<ShareLink>,
    told: 'share_sheet.copied' | 'share_sheet.wechat_fallback',
  ) => {
    const isCopied = await copyTextToClipboard(link.then(({ share_url }) => share_url));
    const { share_id } = await link;
    if (!isCopied) throw new Error(t('share_sheet.copy_failed'));
    reportFallback(share_id, 'copy');
    setStatus(t(told));
  };
  const copyInstead = (link: Promise<ShareLink>) => copy(link, 'share_sheet.wechat_fallback');

  const shareBySheet = async (creation: Promise<ShareLink>, scene: ShareScene) => {
    if (typeof navigator.share !== 'function') return copyInstead(creation);
    const { share_id, share_url, wechat_payload } = await creation;
    try {
      if (await shareBySystem({ title: wechat_payload.title, url: share_url })) {
        reportFallback(share_id, scene);
        close();
      } else setStatus(t('share_sheet.wechat_cancelled'));
    } catch {
      await copyInstead(creation);
    }
  };

  const showResult = ({ result }: WechatShareResult) => {
    if (result === 'ERR_OK') close();
    else if (result === 'ERR_USER_CANCEL') setStatus(t('share_sheet.wechat_cancelled'));
    // When the app was resumed without an answer, it is unknown whether the share succeeded, so
    // there is no message.
    else if (result !== 'ERR_APP_RESUMED') setStatus(t('share_sheet.wechat_failed'));
  };

  const shareByWechat = async (scene: WechatScene) => {
    const creation = createLink(scene);
    if (!isWechatShareAvailable()) return shareBySheet(creation, scene);

    const link = await creation;
    const { installed, supported } = await initWechatShare();
    if (!installed || !supported) return copyInstead(creation);

    const result = await wechatShare(scene, link.wechat_payload);
    if (result.result !== 'ERR_APP_RESUMED') {
      reportShareResult(link.share_id, scene, result).catch((error) =>
        console.error('[WechatShare] result reporting failed:', error),
      );
    }
    showResult(result);
  };

  const currentOrNewLink = async () => (await currentLink.current) ?? createLink('copy');
  const copyLink = () => copy(currentOrNewLink(), 'share_sheet.copied');

  const shareFailure = (error: unknown): string => {
    console.error('[WechatShare] channel share failed:', error);
    const isUnavailable = !(error instanceof Error) || error.message === SHARE_TARGET_UNAVAILABLE;
    return isUnavailable ? t('share_sheet.unavailable') : errorText(error, t('share_sheet.wechat_failed'));
  };
  const copyFailure = (error: unknown): string => {
    console.error('[WechatShare] copy failed:', error);
    return t('share_sheet.copy_failed');
  };

  const run = async (
    channel: ShareChannel,
    work: () => Promise<void>,
    failureText: (error: unknown) => string,
  ) => {
    if (busyChannel) return;
    setBusyChannel(channel);
    setStatus('');
    try {
      await work();
    } catch (error) {
      if (isOpen.current) setStatus(failureText(error));
    } finally {
      setBusyChannel(null);
    }
  };

  return {
    status,
    busyChannel,
    share: {
      'wechat-friend': () => run('wechat-friend', () => shareByWechat('session'), shareFailure),
      'wechat-moments': () => run('wechat-moments', () => shareByWechat('timeline'), shareFailure),
      copy: () => run('copy', copyLink, copyFailure),
    } satisfies Record<ShareChannel, () => Promise<void>>,
  };
}
