import { type FormEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useCodeField } from '@/lib/react/useCodeField';
import { errorText } from '@/services/api/errorText';
import { INVITATION_CODE_MAX_LENGTH, redeemInvitationCode } from '@/services/tasks/invitations';
import { useKeptState } from '@/state/keptState';
import { formatTaskTime } from './formatTaskTime';

/** Held by the page, so that a failed refresh, which hides the band, doesn't lose a running bind. */
export function useCodeBinding(onToast: (text: string) => void, onBound: () => Promise<void>) {
  const { t } = useTranslation('taskCenter');
  const [code, setCode, forgetCode] = useKeptState('invitation-code', '');
  const [isBinding, setBinding] = useState(false);
  const canBind = code.trim() !== '' && !isBinding;

  async function bind(event: FormEvent): Promise<void> {
    event.preventDefault();
    if (!canBind) return;
    setBinding(true);
    try {
      const { result } = await redeemInvitationCode(code);
      onToast(t(result.status === 'qualified' ? 'bind_qualified' : 'bind_review'));
      forgetCode();
      await onBound();
    } catch (error) {
      onToast(errorText(error, t('bind_failed')));
    }
    setBinding(false);
  }

  return { code, setCode, isBinding, canBind, bind };
}

type BindBandProps = ReturnType<typeof useCodeBinding> & { expiresAt?: string | null };

export function BindBand({ code, setCode, isBinding, canBind, bind, expiresAt }: BindBandProps) {
  const { t, i18n } = useTranslation('taskCenter');
  const { onType, ...field } = useCodeField(INVITATION_CODE_MAX_LENGTH, setCode);
  return (
    <form className="task-band" onSubmit={bind}>
      <div>
        <h2>{t('supplement_title')}</h2>
        <p>{t('supplement_deadline', { time: formatTaskTime(expiresAt, i18n.language) })}</p>
      </div>
      <div className="task-bind">
        <input
          className="field"
          value={code}
          placeholder={t('supplement_placeholder')}
          aria-label={t('supplement_title')}
          {...field}
          onChange={(event) => onType(event.target.value)}
        />
        <button type="submit" className="button" disabled={!canBind}>
          {t(isBinding ? 'binding' : 'bind_action')}
        </button>
      </div>
    </form>
  );
}
