import { AgreementLine, FormField, InvitationLine, type PanelProps } from './panelParts';

export function PhonePanel(props: PanelProps) {
  const { flow, state, t } = props;
  const { submitting, verifying } = state;
  const waiting = verifying || submitting;
  return (
    <div className="sign-in-panel">
      {state.asksName && (
        <FormField
          page={props}
          name="displayName"
          label="DISPLAY NAME"
          placeholder={t('phone_display_name_placeholder')}
          autoComplete="nickname"
          disabled={waiting}
        />
      )}
      <InvitationLine {...props} disabled={waiting} />
      <button
        type="button"
        className="button button--primary button--wide"
        disabled={waiting}
        onClick={flow.handlePhoneOneTap}
      >
        {t(verifying ? 'phone_auth_loading' : 'phone_login_register_btn')}
      </button>
      <AgreementLine {...props} id="phone-agreement-check" disabled={verifying} />
      <button
        type="button"
        className="sign-in-link"
        aria-label={t('email_auth_entry_label')}
        disabled={waiting}
        onClick={() => flow.switchTab('login')}
      >
        {t('other_login_methods')}
      </button>
    </div>
  );
}
