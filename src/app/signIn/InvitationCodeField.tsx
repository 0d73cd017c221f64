import { TextField } from '@/components/controls/TextField';
import { useCapitals } from '@/lib/react/useCapitals';
import type { InvitationValidation } from '@/services/tasks/invitations';
import type { Dependencies } from './signInStore';

interface InvitationCodeFieldProps {
  value: string;
  validation: InvitationValidation | null;
  validating: boolean;
  disabled: boolean;
  onChange: (code: string) => void;
  onBlur: () => void;
  t: Dependencies['t'];
}

export function InvitationCodeField({
  value,
  validation,
  validating,
  disabled,
  onChange,
  onBlur,
  t,
}: InvitationCodeFieldProps) {
  const capitals = useCapitals(onChange);
  const name = validation?.inviter?.display_name;
  const note = validating ? t('invitation_validating') : validation && t('invitation_from', { name });
  return (
    <div>
      <TextField
        label={`${t('invitation_code_label')} ${t('optional')}`}
        placeholder={t('invitation_code_placeholder')}
        maxLength={12}
        disabled={disabled}
        value={value}
        {...capitals}
        onBlur={onBlur}
      />
      <p className="sign-in-note" aria-live="polite">
        {note}
      </p>
    </div>
  );
}
