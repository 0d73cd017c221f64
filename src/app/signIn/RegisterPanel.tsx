import { LONGEST_NEW_PASSWORD } from '../account/passwordRules';
import { TextField } from '../account/TextField';
import {
  AgreementLine,
  CodeStep,
  InvitationLine,
  PanelForm,
  type PanelProps,
  SubmitButton,
} from './panelParts';

export function RegisterPanel(props: PanelProps) {
  const { flow, state, t } = props;
  return (
    <PanelForm onSubmit={flow.handleRegister}>
      <TextField
        label="DISPLAY NAME"
        placeholder={t('display_name_placeholder')}
        autoComplete="nickname"
        value={state.displayName}
        onType={(displayName) => flow.type({ displayName })}
      />
      <TextField
        label="EMAIL"
        placeholder={t('email_placeholder')}
        type="email"
        autoComplete="email"
        value={state.email}
        onType={(email) => flow.type({ email })}
      />
      <TextField
        label="PASSWORD"
        placeholder={t('set_password_placeholder')}
        type="password"
        autoComplete="new-password"
        maxLength={LONGEST_NEW_PASSWORD}
        value={state.password}
        onType={(password) => flow.type({ password })}
      />
      <TextField
        label="CONFIRM PASSWORD"
        placeholder={t('confirm_password_placeholder')}
        type="password"
        autoComplete="new-password"
        maxLength={LONGEST_NEW_PASSWORD}
        value={state.confirmation}
        onType={(confirmation) => flow.type({ confirmation })}
      />
      <InvitationLine {...props} disabled={state.submitting} />
      <SubmitButton waiting={state.submitting}>
        {t(state.submitting ? 'processing' : 'register_submit_btn')}
      </SubmitButton>
      <AgreementLine {...props} id="register-agreement-check" disabled={state.submitting} />
    </PanelForm>
  );
}

export function SignupCodePanel(props: PanelProps) {
  const { flow, state, t } = props;
  return (
    <CodeStep
      {...props}
      hint={t('otp_sent_hint')}
      email={state.codeEmail}
      action={t('verify_and_register_btn')}
      onVerify={flow.handleVerifySignupOtp}
      onResend={flow.resendSignupOtp}
    >
      <button type="button" className="sign-in-link" disabled={state.submitting} onClick={flow.backToForm}>
        {t('back_to_edit_btn')}
      </button>
      {/* A reload and a change of the tab take the tick away, and without it the code isn't sent. */}
      {!state.agreed && (
        <AgreementLine {...props} id="register-agreement-check" disabled={state.submitting} />
      )}
    </CodeStep>
  );
}
