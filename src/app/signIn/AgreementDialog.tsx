import { MarkdownText } from '@/components/controls/MarkdownText/MarkdownText';
import { Dialog } from '@/components/overlays/Dialog';
import type { AppAgreement } from '@/services/account/agreements';
import './AgreementDialog.css';

export function AgreementDialog({ agreement, onClose }: { agreement: AppAgreement; onClose: () => void }) {
  return (
    <Dialog
      label={agreement.title}
      title={
        <>
          {agreement.title}
          <small>{agreement.version}</small>
        </>
      }
      closeLabel="关闭"
      closeIcon="X"
      classNames={{ panel: 'agreement-dialog text-panel', close: 'icon-button' }}
      onClose={onClose}
    >
      <div className="text-panel-content">
        <MarkdownText text={agreement.content} />
      </div>
    </Dialog>
  );
}
