import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { copyTextToClipboard, copyToClipboard } from '@/lib/dom/copyText';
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

export type ShareChannel = 'wechat-friend' | 'wechat-moments' | 'copy';

const SHARE_TARGET_UNAVAILABLE = 'SHARE_TARGET_UNAVAILABLE';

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
  const currentLink = useRef<ShareLink | null>(null);
  const isOpen = useRef(false);
  const onCloseNow = useLatest(onClose);

  useEffect(() => {
    isOpen.current = true;
    if (isWechatShareAvailable()) initWechatShare().catch(() => {});
    const ref = targetId ? readShareRef(targetId) : null;
    if (targetId && ref) {
      getShareLink(ref.shareId).then(
        (link) => {
          if (isOpen.current) currentLink.current ??= link;
        },
        () => {
          if (readShareRef(targetId)?.shareId === ref.shareId) removeShareRef(targetId);
        },
      );
    }
    return () => {
      isOpen.current = false;
    };
  }, [targetId]);

  const close = () => {
    if (isOpen.current) onCloseNow.current();
  };

  const ensureShareLink = async (scene: ShareScene): Promise<ShareLink> => {
    if (!targetId || !canShare) throw new Error(SHARE_TARGET_UNAVAILABLE);
    // A repeated attempt requests the same link, in case only the answer was lost.
    const key = idempotencyKeys.get(scene) ?? newShareIdempotencyKey();
    idempotencyKeys.set(scene, key);
    const link = await createShareLink(targetId, scene, key);
    idempotencyKeys.delete(scene);
    saveShareRef({ shareId: link.share_id, targetId, expiresAt: link.expires_at });
    currentLink.current = link;
    return link;
  };

  const copyInstead = async ({ share_id, share_url }: ShareLink) => {
    if (!(await copyTextToClipboard(share_url))) throw new Error(t('share_sheet.copy_failed'));
    reportFallback(share_id, 'copy');
    setStatus(t('share_sheet.wechat_fallback'));
  };

  const shareBySystem = async (link: ShareLink, scene: ShareScene) => {
    if (typeof navigator.share === 'function') {
      try {
        await navigator.share({ title: link.wechat_payload.title, url: link.share_url });
        reportFallback(link.share_id, scene);
        close();
        return;
      } catch (error) {
        if (error instanceof DOMException && error.name === 'AbortError') {
          setStatus(t('share_sheet.wechat_cancelled'));
          return;
        }
      }
    }
    await copyInstead(link);
  };

  const showResult = ({ result }: WechatShareResult) => {
    if (result === 'ERR_OK') close();
    else if (result === 'ERR_USER_CANCEL') setStatus(t('share_sheet.wechat_cancelled'));
    // When the app was resumed without an answer, it is unknown whether the share succeeded, so
    // there is no message.
    else if (result !== 'ERR_APP_RESUMED') setStatus(t('share_sheet.wechat_failed'));
  };

  const shareByWechat = async (scene: WechatScene) => {
    const link = await ensureShareLink(scene);
    if (!isOpen.current) return;
    if (!isWechatShareAvailable()) return shareBySystem(link, scene);

    const { installed, supported } = await initWechatShare();
    if (!installed || !supported) return copyInstead(link);

    const result = await wechatShare(scene, link.wechat_payload);
    if (result.result !== 'ERR_APP_RESUMED') {
      reportShareResult(link.share_id, scene, result).catch((error) =>
        console.error('[WechatShare] result reporting failed:', error),
      );
    }
    showResult(result);
  };

  const copyLink = async () => {
    const { share_id, share_url } = currentLink.current ?? (await ensureShareLink('copy'));
    if (!isOpen.current) return;
    await copyToClipboard(share_url);
    reportFallback(share_id, 'copy');
    setStatus(t('share_sheet.copied'));
  };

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
      setStatus(failureText(error));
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
