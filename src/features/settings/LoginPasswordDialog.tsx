/*
 * Asks for a login password twice and saves it through the auth state. The outer component decides
 * whether the form is mounted and keeps the tip, so the message about the saved password can
 * outlast the form. The form holds the typed texts, the error and the saving flag, and so starts
 * empty at each opening. A submission compares both texts, waits for the update, and then reports
 * success before it asks the parent to close.
 */
import { type FormEvent, useEffect, useId, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { TextField } from '@/components/controls/TextField';
import { Overlay } from '@/components/overlays/Overlay';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { needsLoginPassword } from '@/services/account/loginPassword';
import { isLongEnough, newPasswordField, samePassword } from '@/services/account/passwordRules';
import { errorText } from '@/services/api/errorText';
import { useAuth } from '@/state/auth';
import './LoginPasswordDialog.css';

const LONGEST = 64;

interface LoginPasswordDialogProps {
  /** By default, the dialog opens by itself for accounts without a password. */
  open?: boolean;
  mode?: 'required' | 'change';
  onClose?: () => void;
}

export function LoginPasswordDialog({ open, mode = 'required', onClose }: LoginPasswordDialogProps) {
  const { user } = useAuth();
  const { t } = useTranslation();
  const { tip, showTip } = useTip();
  const missing = needsLoginPassword(user);
  // An account without a password gets the required form even with the mode 'change', if the
  // caller leaves open undefined. With open set, the mode alone decides.
  const required = mode === 'required' || (open === undefined && missing);
  return (
    <>
      {(open ?? missing) && (
        <PasswordForm
          required={required}
          onClose={onClose}
          onSaved={() => showTip(t('password_dialog.saved'))}
        />
      )}
      {tip}
    </>
  );
}

interface PasswordFormProps {
  required: boolean;
  /**
   * Also called after a save in required mode, where the form offers no way to cancel.
   */
  onClose?: () => void;
  onSaved: () => void;
}

function PasswordForm({ required, onClose, onSaved }: PasswordFormProps) {
  const { t } = useTranslation();
  const { updatePassword } = useAuth();
  const [password, setPassword] = useState('');
  const [confirmation, setConfirmation] = useState('');
  const [error, setError] = useState('');
  const [saving, setSaving] = useState(false);
  const firstField = useRef<HTMLInputElement>(null);
  const titleId = useId();
  const messageId = useId();
  const wording = required ? 'required' : 'change';
  // Covers only the lengths. Texts that differ leave the button enabled, so that save can name the
  // mismatch.
  const canSave = !saving && isLongEnough(password) && isLongEnough(confirmation);

  useEffect(() => firstField.current?.focus(), []);

  // Builds the handler of either field. Both clear the error, because it was about the text before
  // the edit.
  const type = (set: (text: string) => void) => (text: string) => {
    set(text);
    setError('');
  };
  // Without a handler, the overlay has nothing to call, so it can't close a required form or one
  // that is saving.
  const cancel = required || saving ? undefined : onClose;

  async function save(event: FormEvent) {
    // The browser would otherwise submit the form itself and load the page anew.
    event.preventDefault();
    if (!canSave) return;
    if (!samePassword(password, confirmation)) {
      setError(t('password_dialog.mismatch'));
      return;
    }
    setSaving(true);
    setError('');
    try {
      await updatePassword(password);
      setPassword('');
      setConfirmation('');
      onSaved();
      onClose?.();
    } catch (failure) {
      // The typed texts stay, so the user can try again without entering them anew.
      setError(errorText(failure, t('password_dialog.save_failed')));
    } finally {
      setSaving(false);
    }
  }

  return (
    <Overlay className="confirm-overlay" onClose={cancel}>
      <form
        className="confirm-dialog login-password-dialog"
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        aria-describedby={messageId}
        onSubmit={save}
      >
        <h2 id={titleId} className="confirm-title">
          {t(`password_dialog.${wording}_title`)}
        </h2>
        <p id={messageId} className="confirm-message">
          {t(`password_dialog.${wording}_message`)}
        </p>
        <TextField
          {...newPasswordField(LONGEST)}
          label={t('password_dialog.new_password')}
          placeholder={t('password_dialog.new_placeholder')}
          value={password}
          onType={type(setPassword)}
          inputRef={firstField}
        />
        <TextField
          {...newPasswordField(LONGEST)}
          label={t('password_dialog.confirm_password')}
          placeholder={t('password_dialog.confirm_placeholder')}
          value={confirmation}
          onType={type(setConfirmation)}
        />
        <ErrorLine text={error} />
        {!required && (
          <button type="button" className="confirm-btn" disabled={saving} onClick={onClose}>
            {t('btn.cancel')}
          </button>
        )}
        <button type="submit" className="confirm-btn confirm-ok" disabled={!canSave}>
          {t(saving ? 'password_dialog.saving' : 'password_dialog.save')}
        </button>
      </form>
    </Overlay>
  );
}
