import { TextField } from '@/components/controls/TextField';
import { useCodeField } from '@/lib/react/useCodeField';
import { INVITATION_CODE_MAX_LENGTH, type InvitationValidation } from '@/services/tasks/invitations';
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
  const field = useCodeField(INVITATION_CODE_MAX_LENGTH, onChange);
  const name = validation?.inviter?.display_name;
  const note = validating ? t('invitation_validating') : validation && t('invitation_from', { name });
  return (
    <div>
      <TextField
        label={`${t('invitation_code_label')} ${t('optional')}`}
        placeholder={t('invitation_code_placeholder')}
        disabled={disabled}
        value={value}
        {...field}
        onBlur={onBlur}
      />
      <p className="sign-in-note" aria-live="polite">
        {note}
      </p>
    </div>
  );
}
