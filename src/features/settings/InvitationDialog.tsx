import { type FormEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useCodeField } from '@/lib/react/useCodeField';
import { useLatest } from '@/lib/react/useLatest';
import { errorText } from '@/services/api/errorText';
import { INVITATION_CODE_MAX_LENGTH, redeemInvitationCode } from '@/services/tasks/invitations';
import { clearTaskOverviewCache } from '@/services/tasks/taskOverview';
import { useKeptState } from '@/state/keptState';
import './InvitationDialog.css';

interface Feedback {
  tone: 'success' | 'info' | 'error';
  message: string;
  boundCode?: string;
}

/** Lets the user enter an inviter's code after the registration. Its messages are kept while it is closed. */
export function InvitationDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useTranslation('common');
  const [code, setCode, forgetCode] = useKeptState('invitation-code', '');
  const [isBinding, setBinding] = useState(false);
  const [feedback, setFeedback] = useState<Feedback | null>(null);
  const isShown = useLatest(open);
  const isBound = feedback?.boundCode !== undefined;
  const canBind = code.trim() !== '' && !isBinding && !isBound;
  const { onType, ...attributes } = useCodeField(INVITATION_CODE_MAX_LENGTH, (typed) => {
    setCode(typed);
    setFeedback(null);
  });

  async function bind(event: FormEvent): Promise<void> {
    event.preventDefault();
    if (!canBind) return;
    setBinding(true);
    setFeedback(null);
    try {
      const { validation, result } = await redeemInvitationCode(code);
      clearTaskOverviewCache();
      forgetCode();
      setFeedback({
        boundCode: validation.code,
        ...(result.status === 'qualified'
          ? { tone: 'success', message: t('sidebar.invitation_bound') }
          : { tone: 'info', message: t('sidebar.invitation_under_review') }),
      });
    } catch (error) {
      const message = errorText(error, t('sidebar.invitation_bind_failed'));
      setFeedback({ tone: 'error', message });
      if (!isShown.current) showPassingTip(message);
    } finally {
      setBinding(false);
    }
  }

  if (!open) return null;
  return (
    <Dialog title={t('sidebar.invitation_code')} onClose={onClose}>
      <form className="dialog-body invitation-form" onSubmit={bind}>
        <p>{t('sidebar.invitation_code_hint')}</p>
        <div className="invitation-form-row">
          <input
            autoFocus
            className="field"
            value={feedback?.boundCode ?? code}
            placeholder={t('sidebar.invitation_code_placeholder')}
            aria-label={t('sidebar.invitation_code')}
            {...attributes}
            onChange={(event) => onType(event.target.value)}
          />
          <button type="submit" className="button button--primary" disabled={!canBind}>
            {t(isBinding ? 'sidebar.invitation_binding' : 'sidebar.invitation_bind')}
          </button>
        </div>
        {feedback && (
          <p className={`invitation-feedback is-${feedback.tone}`} role="status">
            {feedback.message}
          </p>
        )}
      </form>
    </Dialog>
  );
}
