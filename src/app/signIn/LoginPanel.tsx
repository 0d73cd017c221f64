import { TextField } from '../account/TextField';
import { AgreementLine, PanelForm, type PanelProps, SubmitButton } from './panelParts';

export function LoginPanel(props: PanelProps) {
  const { flow, state, t } = props;
  return (
    <PanelForm onSubmit={flow.handleLogin}>
      <TextField
        label={t('login_identifier_label')}
        placeholder={t('login_identifier_placeholder')}
        autoComplete="username"
        autoCapitalize="none"
        spellCheck={false}
        value={state.identifier}
        onType={(identifier) => flow.type({ identifier })}
      />
      <TextField
        label="PASSWORD"
        placeholder={t('password_placeholder')}
        type="password"
        autoComplete="current-password"
        value={state.loginPassword}
        onType={(loginPassword) => flow.type({ loginPassword })}
      />
      <button type="button" className="sign-in-link is-aside" onClick={flow.openRecovery}>
        {t('forgot_password_link')}
      </button>
      <SubmitButton waiting={state.submitting}>
        {t(state.submitting ? 'processing' : 'login_submit_btn')}
      </SubmitButton>
      <AgreementLine {...props} id="login-agreement-check" disabled={state.submitting} />
    </PanelForm>
  );
}
