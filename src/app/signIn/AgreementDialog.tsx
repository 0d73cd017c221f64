import { MarkdownText } from '@/components/controls/MarkdownText/MarkdownText';
import { Overlay } from '@/components/overlays/Overlay';
import type { AppAgreement } from '@/services/account/agreements';
import './AgreementDialog.css';

export function AgreementDialog({ agreement, onClose }: { agreement: AppAgreement; onClose: () => void }) {
  return (
    <Overlay className="agreement-overlay" onClose={onClose}>
      <div
        className="agreement-dialog text-panel"
        role="dialog"
        aria-modal="true"
        aria-label={agreement.title}
      >
        <header>
          <h2>
            {agreement.title}
            <small>{agreement.version}</small>
          </h2>
          <button type="button" className="icon-button" aria-label="关闭" onClick={onClose}>
            X
          </button>
        </header>
        <div className="text-panel-content">
          <MarkdownText text={agreement.content} />
        </div>
      </div>
    </Overlay>
  );
}
