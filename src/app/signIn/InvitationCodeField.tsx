import { useRef } from 'react';
import { TextField } from '@/components/controls/TextField';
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

/** React puts the caret at the end when it changes what was typed; here it stays. */
function writeCapitals(input: HTMLInputElement): void {
  const { value, selectionStart, selectionEnd } = input;
  if (value === value.toUpperCase()) return;
  input.value = value.toUpperCase();
  input.setSelectionRange(selectionStart, selectionEnd);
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
  // Keyboards that put words together type again whatever is changed before they are done.
  const composing = useRef(false);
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
        onCompositionStart={() => {
          composing.current = true;
        }}
        onCompositionEnd={({ currentTarget: input }) => {
          composing.current = false;
          writeCapitals(input);
          onChange(input.value);
        }}
        onInput={({ currentTarget: input }) => !composing.current && writeCapitals(input)}
        onType={(text) => onChange(composing.current ? text : text.toUpperCase())}
        onBlur={onBlur}
      />
      <p className="sign-in-note" aria-live="polite">
        {note}
      </p>
    </div>
  );
}
