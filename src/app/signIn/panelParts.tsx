import { type FormEvent, type ReactNode, useEffect, useId, useRef } from 'react';
import { TextField, type TextFieldProps } from '@/components/controls/TextField';
import { focusContainer } from '@/lib/dom/focusContainer';
import type { AppAgreement } from '@/services/account/agreements';
import { AgreementCheckbox } from './AgreementCheckbox';
import { CodeInput } from './CodeInput';
import { isComplete } from './codeBoxes';
import { InvitationCodeField } from './InvitationCodeField';
import type { SignInFlow } from './signInFlow';
import type { FieldName, SignInState } from './signInState';
import type { Dependencies } from './signInStore';

export interface PanelProps {
  flow: SignInFlow;
  state: SignInState;
  t: Dependencies['t'];
  onOpenAgreement: (agreement: AppAgreement) => void;
}

interface PanelFormProps {
  label: string;
  onSubmit: () => void;
  children: ReactNode;
}

export function PanelForm({ label, onSubmit, children }: PanelFormProps) {
  const form = useRef<HTMLFormElement>(null);
  // The link or button that has led here disappeared with its own form.
  useEffect(() => {
    if (document.activeElement === document.body) focusContainer(form.current!);
  }, []);

  function submit(event: FormEvent) {
    event.preventDefault();
    onSubmit();
  }
  // `noValidate`, because the page shows its own messages instead of the browser's.
  return (
    <form ref={form} className="sign-in-panel" aria-label={label} noValidate onSubmit={submit}>
      {children}
    </form>
  );
}

type FormFieldProps = Omit<TextFieldProps, 'value' | 'onType'> & { page: PanelProps; name: FieldName };

/** A field of the form. The page's state holds its text under the field's name. */
export function FormField({ page: { flow, state }, name, ...field }: FormFieldProps) {
  const input = useRef<HTMLInputElement>(null);
  const { refused } = state;
  useEffect(() => {
    // After a tap on the button, this would open the on-screen keyboard.
    const usesKeys = document.activeElement?.matches('button:focus-visible');
    if (refused?.field === name && usesKeys) input.current!.focus();
  }, [refused, name]);
  return (
    <TextField
      {...field}
      inputRef={input}
      aria-invalid={refused?.field === name}
      value={state[name]}
      onType={(text) => flow.type({ [name]: text })}
    />
  );
}

export function SubmitButton({ disabled, children }: { disabled: boolean; children: ReactNode }) {
  return (
    <button type="submit" className="button button--primary button--wide" disabled={disabled}>
      {children}
    </button>
  );
}

export function AgreementLine({
  flow,
  state,
  onOpenAgreement,
  id,
  disabled,
}: PanelProps & { id: string; disabled: boolean }) {
  return (
    <AgreementCheckbox
      id={id}
      agreements={state.agreements}
      loaded={state.agreementsLoaded}
      checked={state.agreed}
      disabled={disabled}
      onCheckedChange={(agreed) => flow.type({ agreed })}
      onOpen={onOpenAgreement}
      onReload={flow.reloadAgreements}
    />
  );
}

export function InvitationLine({ flow, state, t, disabled }: PanelProps & { disabled: boolean }) {
  return (
    <InvitationCodeField
      value={state.invitationCode}
      validation={state.invitation}
      validating={state.validatingInvitation}
      disabled={disabled}
      onChange={flow.typeInvitationCode}
      onBlur={flow.checkInvitationCode}
      t={t}
    />
  );
}

interface CodeStepProps extends PanelProps {
  hint: string;
  email: string;
  action: string;
  onVerify: () => void;
  onResend: () => void;
  children: ReactNode;
}

/** The form for a mailed code, at registration and at recovery. */
export function CodeStep({
  flow,
  state,
  t,
  hint,
  email,
  action,
  onVerify,
  onResend,
  children,
}: CodeStepProps) {
  const hintId = useId();
  const { boxes, boxesRound, resendInSeconds, submitting } = state;
  return (
    <PanelForm label={action} onSubmit={onVerify}>
      <p id={hintId} className="sign-in-hint">
        {hint}
        <br />
        <strong>{email}</strong>
      </p>
      <CodeInput
        boxes={boxes}
        round={boxesRound}
        labelledBy={hintId}
        onChange={(typed) => flow.type({ boxes: typed })}
      />
      <SubmitButton disabled={submitting || !isComplete(boxes)}>
        {submitting ? t('verifying') : action}
      </SubmitButton>
      <button
        type="button"
        className="sign-in-link"
        disabled={submitting || resendInSeconds > 0}
        onClick={onResend}
      >
        {resendInSeconds > 0 ? t('resend_cooldown', { seconds: resendInSeconds }) : t('resend_otp_btn')}
      </button>
      {children}
    </PanelForm>
  );
}
