import type { ReactNode } from 'react';
import { newPasswordField } from '@/services/account/passwordRules';
import { CodeStep, FormField, PanelForm, type PanelProps, SubmitButton } from './panelParts';

export function RecoveryPanel(props: PanelProps) {
  const { flow, state, t } = props;
  const back = (
    <button type="button" className="sign-in-link" disabled={state.submitting} onClick={flow.backToLogin}>
      {t('forgot_back_to_login')}
    </button>
  );

  if (state.forgotStep === 'otp') {
    return (
      <CodeStep
        {...props}
        hint={t('forgot_otp_hint')}
        email={state.forgotEmail}
        action={t('forgot_verify_btn')}
        onVerify={flow.verifyRecoveryCode}
        onResend={flow.resendRecoveryCode}
      >
        {back}
      </CodeStep>
    );
  }

  if (state.forgotStep !== 'email') return <NewPassword {...props}>{back}</NewPassword>;

  return (
    <PanelForm label={t('forgot_title')} onSubmit={flow.sendRecoveryCode}>
      <h1 className="sign-in-title">{t('forgot_title')}</h1>
      <p className="sign-in-hint">{t('forgot_email_hint')}</p>
      <FormField
        page={props}
        name="forgotEmail"
        label="EMAIL"
        placeholder={t('email_placeholder')}
        type="email"
        autoComplete="email"
      />
      <SubmitButton disabled={state.submitting}>
        {t(state.submitting ? 'processing' : 'forgot_send_btn')}
      </SubmitButton>
      {back}
    </PanelForm>
  );
}

function NewPassword({ children, ...props }: PanelProps & { children: ReactNode }) {
  const { flow, state, t } = props;
  const isFirst = state.forgotStep === 'first';
  const title = t(isFirst ? 'first_password_title' : 'forgot_title');
  return (
    <PanelForm label={title} onSubmit={flow.handleResetPassword}>
      <h1 className="sign-in-title">{title}</h1>
      <p className="sign-in-hint">
        <strong>{state.forgotEmail}</strong>
      </p>
      <FormField
        page={props}
        name="newPassword"
        label={t('forgot_new_password_label')}
        placeholder={t('forgot_new_password_placeholder')}
        {...newPasswordField()}
      />
      <FormField
        page={props}
        name="newConfirmation"
        label="CONFIRM PASSWORD"
        placeholder={t('forgot_confirm_password_placeholder')}
        {...newPasswordField()}
      />
      <SubmitButton disabled={state.submitting}>
        {t(state.submitting ? 'processing' : isFirst ? 'first_password_btn' : 'forgot_reset_btn')}
      </SubmitButton>
      {children}
    </PanelForm>
  );
}
