import { useTranslation } from 'react-i18next';
import { CopyIcon } from '@/components/media/CopyIcon';
import { copyTextToClipboard } from '@/lib/dom/copyText';
import type { TaskChain } from '@/services/tasks/taskOverview';
import { InviteChainGraph } from './InviteChainGraph';

export function CampaignPending() {
  const { t } = useTranslation('taskCenter');
  return (
    <div className="task-pending" role="status">
      <strong>{t('invite_unavailable')}</strong>
      <p>{t('invite_unavailable_detail')}</p>
    </div>
  );
}

interface InvitePanelProps {
  chain: TaskChain;
  inviteSharing: boolean;
  onInviteNow: () => void;
  onToast: (text: string) => void;
}

export function InvitePanel({ chain, inviteSharing, onInviteNow, onToast }: InvitePanelProps) {
  const { t } = useTranslation('taskCenter');
  const { progress, total, invite_code: code = '' } = chain;
  const isOpen = chain.available !== false;
  const copyCode = async () => onToast(t((await copyTextToClipboard(code)) ? 'code_copied' : 'copy_failed'));

  return (
    <>
      <InviteChainGraph chain={chain} />
      <section className="task-band">
        <div>
          <h2>{chain.title}</h2>
          <p>{chain.description}</p>
        </div>
        {isOpen && code ? (
          <div className="task-code">
            <small>{t('code_label')}</small>
            <strong>{code}</strong>
            <button
              type="button"
              className="icon-button"
              title={t('copy_code')}
              aria-label={t('copy_code')}
              onClick={copyCode}
            >
              <CopyIcon />
            </button>
          </div>
        ) : (
          <CampaignPending />
        )}
        <progress
          className="task-progress"
          value={progress}
          max={Math.max(total, 1)}
          aria-label={t('invite_progress', { current: progress, total })}
        />
        <button
          type="button"
          className="button button--primary"
          disabled={!isOpen || inviteSharing}
          onClick={onInviteNow}
        >
          {t(inviteSharing ? 'invite_preparing' : 'invite_now')}
        </button>
      </section>
    </>
  );
}
