import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { BottomSheet } from '@/components/overlays/BottomSheet';
import { CopyLinkIcon, MomentsIcon, WechatIcon } from './icons';
import { type IdempotencyKeys, useSharing } from './useSharing';
import './ShareSheet.css';

export interface ShareSheetProps {
  open: boolean;
  /** The id of the published work. */
  targetId?: string | null;
  canShare?: boolean;
  onClose: () => void;
}

/** Shares a published work: to WeChat, by the system's share sheet, or as a copied link. */
export function ShareSheet(props: ShareSheetProps) {
  return <TargetSheet key={props.targetId} {...props} />;
}

/** The keys outlive closing, so that a retry after reopening repeats the failed request. */
function TargetSheet({ open, ...sheet }: ShareSheetProps) {
  const [idempotencyKeys] = useState<IdempotencyKeys>(() => new Map());
  return open ? <OpenSheet {...sheet} idempotencyKeys={idempotencyKeys} /> : null;
}

const options = [
  { channel: 'wechat-friend', label: 'share_sheet.wechat_friend', Icon: WechatIcon },
  { channel: 'wechat-moments', label: 'share_sheet.wechat_moments', Icon: MomentsIcon },
  { channel: 'copy', label: 'share_sheet.copy_link', Icon: CopyLinkIcon },
] as const;

interface OpenSheetProps extends Omit<ShareSheetProps, 'open'> {
  idempotencyKeys: IdempotencyKeys;
}

function OpenSheet({ targetId, canShare = true, idempotencyKeys, onClose }: OpenSheetProps) {
  const { t } = useTranslation();
  const { status, busyChannel, share } = useSharing({ targetId, canShare, idempotencyKeys, onClose });
  const isBusy = busyChannel !== null;

  return (
    <BottomSheet
      title={t('share_sheet.title')}
      closeLabel={t('share_sheet.close')}
      classNames={{
        overlay: 'share-sheet-root',
        panel: 'bottom-sheet share-sheet-panel',
        backdrop: 'share-sheet-backdrop',
      }}
      onClose={onClose}
    >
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
    </BottomSheet>
  );
}
