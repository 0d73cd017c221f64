import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import { Overlay } from '@/components/overlays/Overlay';
import { CopyLinkIcon, MomentsIcon, WechatIcon } from './icons';
import { useSharing } from './useSharing';
import './ShareSheet.css';

export interface ShareSheetProps {
  open: boolean;
  /** The published work. */
  targetId?: string | null;
  canShare?: boolean;
  onClose: () => void;
}

/** Shares a published work: to WeChat, by the system's share sheet, or as a copied link. */
export function ShareSheet({ open, targetId, ...sheet }: ShareSheetProps) {
  return open ? <OpenSheet key={targetId} targetId={targetId} {...sheet} /> : null;
}

const options = [
  { channel: 'wechat-friend', label: 'share_sheet.wechat_friend', Icon: WechatIcon },
  { channel: 'wechat-moments', label: 'share_sheet.wechat_moments', Icon: MomentsIcon },
  { channel: 'copy', label: 'share_sheet.copy_link', Icon: CopyLinkIcon },
] as const;

function OpenSheet({ targetId, canShare = true, onClose }: Omit<ShareSheetProps, 'open'>) {
  const { t } = useTranslation();
  const titleId = useId();
  const { status, busyChannel, share } = useSharing(targetId, canShare, onClose);
  const isBusy = busyChannel !== null;

  return (
    <Overlay className="share-sheet-root" onClose={isBusy ? undefined : onClose}>
      <button
        type="button"
        className="share-sheet-backdrop"
        aria-label={t('share_sheet.close')}
        tabIndex={-1}
        disabled={isBusy}
        onClick={onClose}
      />
      <div
        className="bottom-sheet share-sheet-panel"
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
      >
        <header className="bottom-sheet-head">
          <h2 id={titleId}>{t('share_sheet.title')}</h2>
          <button
            type="button"
            className="icon-button"
            aria-label={t('share_sheet.close')}
            disabled={isBusy}
            onClick={onClose}
          >
            ✕
          </button>
        </header>
        {targetId && canShare ? (
          <div className="share-sheet-options">
            {options.map(({ channel, label, Icon }) => (
              <button
                key={channel}
                type="button"
                className="share-sheet-option"
                disabled={isBusy}
                onClick={share[channel]}
              >
                <Icon />
                {t(channel === busyChannel ? 'share_sheet.preparing' : label)}
              </button>
            ))}
          </div>
        ) : (
          <p className="share-sheet-unavailable">{t('share_sheet.unavailable')}</p>
        )}
        <p className="share-sheet-status" role="status">
          {status}
        </p>
      </div>
    </Overlay>
  );
}
