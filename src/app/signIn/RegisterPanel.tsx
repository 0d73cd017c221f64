import { useState } from 'react';
import { newPasswordField } from '@/services/account/passwordRules';
import {
  AgreementLine,
  CodeStep,
  FormField,
  InvitationLine,
  PanelForm,
  type PanelProps,
  SubmitButton,
} from './panelParts';

export function RegisterPanel(props: PanelProps) {
  const { flow, state, t } = props;
  return (
    <PanelForm label={t('register_tab')} onSubmit={flow.handleRegister}>
      <FormField
        page={props}
        name="displayName"
        label="DISPLAY NAME"
        placeholder={t('display_name_placeholder')}
        autoComplete="nickname"
      />
      <FormField
        page={props}
        name="email"
        label="EMAIL"
        placeholder={t('email_placeholder')}
        type="email"
        autoComplete="email"
      />
      <FormField
        page={props}
        name="password"
        label="PASSWORD"
        placeholder={t('set_password_placeholder')}
        {...newPasswordField()}
      />
      <FormField
        page={props}
        name="confirmation"
        label="CONFIRM PASSWORD"
        placeholder={t('confirm_password_placeholder')}
        {...newPasswordField()}
      />
      <InvitationLine {...props} disabled={state.submitting} />
      <SubmitButton disabled={state.submitting}>
        {t(state.submitting ? 'processing' : 'register_submit_btn')}
      </SubmitButton>
      <AgreementLine {...props} id="register-agreement-check" disabled={state.submitting} />
    </PanelForm>
  );
}

export function SignupCodePanel(props: PanelProps) {
  const { flow, state, t } = props;
  // A reload or a change of tab unticks the agreement, without which the code isn't sent. Once shown,
  // the checkbox stays.
  const [showsAgreement, setShowsAgreement] = useState(!state.agreed);
  if (!state.agreed && !showsAgreement) setShowsAgreement(true);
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
      {showsAgreement && (
        <AgreementLine {...props} id="register-agreement-check" disabled={state.submitting} />
      )}
    </CodeStep>
  );
}
