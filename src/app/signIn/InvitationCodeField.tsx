import type { InvitationValidation } from '../../services/invitations';
import { TextField } from '../account/TextField';
import type { Surroundings } from './signInDesk';

interface InvitationCodeFieldProps {
  value: string;
  validation: InvitationValidation | null;
  validating: boolean;
  disabled: boolean;
  onChange: (code: string) => void;
  onBlur: () => void;
  t: Surroundings['t'];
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
  const name = validation?.inviter?.display_name;
  const note = validating ? t('invitation_validating') : validation && t('invitation_from', { name });
  return (
    <div>
      <TextField
        label={`${t('invitation_code_label')} ${t('optional')}`}
        placeholder={t('invitation_code_placeholder')}
        maxLength={12}
        autoComplete="off"
        autoCapitalize="characters"
        spellCheck={false}
        disabled={disabled}
        value={value}
        onType={(text) => onChange(text.toUpperCase())}
        onBlur={onBlur}
      />
      <p className="sign-in-note" aria-live="polite">
        {note}
      </p>
    </div>
  );
}
