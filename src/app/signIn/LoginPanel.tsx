import { AgreementLine, FormField, PanelForm, type PanelProps, SubmitButton } from './panelParts';

export function LoginPanel(props: PanelProps) {
  const { flow, state, t } = props;
  return (
    <PanelForm label={t('login_tab')} onSubmit={flow.handleLogin}>
      <FormField
        page={props}
        name="identifier"
        label={t('login_identifier_label')}
        placeholder={t('login_identifier_placeholder')}
        autoComplete="username"
        autoCapitalize="none"
        spellCheck={false}
      />
      <FormField
        page={props}
        name="loginPassword"
        label="PASSWORD"
        placeholder={t('password_placeholder')}
        type="password"
        autoComplete="current-password"
      />
      <button
        type="button"
        className="sign-in-link is-aside"
        disabled={state.submitting}
        onClick={flow.openRecovery}
      >
        {t('forgot_password_link')}
      </button>
      <SubmitButton disabled={state.submitting}>
        {t(state.submitting ? 'processing' : 'login_submit_btn')}
      </SubmitButton>
      <AgreementLine {...props} id="login-agreement-check" disabled={state.submitting} />
    </PanelForm>
  );
}
