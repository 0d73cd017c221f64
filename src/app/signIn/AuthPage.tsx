import { useEffect, useState, useSyncExternalStore } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate } from 'react-router';
import { useLatest } from '@/lib/react/useLatest';
import type { AppAgreement } from '@/services/account/agreements';
import { hasBirthDate, useAuth } from '@/state/auth';
import { AgreementDialog } from './AgreementDialog';
import { AuthToast, leaveToastBehind } from './AuthToast';
import { LoginPanel } from './LoginPanel';
import { PhonePanel } from './PhonePanel';
import type { PanelProps } from './panelParts';
import { RecoveryPanel } from './RecoveryPanel';
import { RegisterPanel, SignupCodePanel } from './RegisterPanel';
import { createSignInFlow, type SignInFlow } from './signInFlow';
import type { SignInState, SignInTab } from './signInState';
import { TOAST_MS } from './signInStore';
import './AuthPage.css';

function useSignInFlow(): SignInFlow {
  const { t } = useTranslation('auth');
  const auth = useAuth();
  const navigate = useNavigate();
  const latest = useLatest({ auth, navigate, t });
  const [flow] = useState(() =>
    createSignInFlow({
      account: () => latest.current.auth,
      leaveFor(path, lastToast) {
        if (lastToast) leaveToastBehind(lastToast, TOAST_MS);
        void latest.current.navigate(path, { replace: true });
      },
      t: (key, values) => latest.current.t(key, values),
    }),
  );
  useEffect(() => flow.start(), [flow]);

  const { user, profile, loading, authReady } = auth;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the flow reads the account by itself.
  useEffect(() => flow.accountChanged(), [flow, user, profile, loading, authReady]);
  return flow;
}

function useStateLog(activeTab: SignInTab): void {
  const { user, profile, loading, authReady } = useAuth();
  useEffect(() => {
    console.info('[AuthPage] state snapshot:', {
      authLoading: loading,
      authReady,
      hasUser: Boolean(user),
      hasProfile: Boolean(profile),
      hasBirthInfo: hasBirthDate(profile),
      activeTab,
    });
  }, [user, profile, loading, authReady, activeTab]);
}

/** Starts afresh when a mailed link leads here from the page itself. */
export default function AuthPage() {
  return <SignInPage key={useLocation().key} />;
}

function SignInPage() {
  const { t } = useTranslation('auth');
  const flow = useSignInFlow();
  const state = useSyncExternalStore(flow.subscribe, flow.state);
  const [openAgreement, setOpenAgreement] = useState<AppAgreement | null>(null);
  useStateLog(state.tab);

  return (
    <main className="auth-page">
      <AuthToast {...state.toast} />
      <section className="auth-card">
        <header className="auth-logo">VESARO</header>
        {state.view === 'auth' && (
          <Tabs
            tab={state.tab}
            disabled={state.submitting || state.verifying}
            onSwitch={flow.switchTab}
            t={t}
          />
        )}
        <Panel flow={flow} state={state} t={t} onOpenAgreement={setOpenAgreement} />
      </section>
      <footer className="auth-footer">{t('footer_text')}</footer>
      {openAgreement && <AgreementDialog agreement={openAgreement} onClose={() => setOpenAgreement(null)} />}
    </main>
  );
}

interface TabsProps {
  tab: SignInTab;
  /** Changing the tab unticks the agreement, which a running sign-in still needs. */
  disabled: boolean;
  onSwitch: (tab: SignInTab) => void;
  t: PanelProps['t'];
}

function Tabs({ tab, disabled, onSwitch, t }: TabsProps) {
  const shown: SignInTab[] = tab === 'phone' ? ['phone'] : ['phone', 'login', 'register'];
  return (
    <div className="auth-tabs" role="tablist">
      {shown.map((name) => (
        <button
          key={name}
          type="button"
          role="tab"
          aria-selected={name === tab}
          disabled={disabled}
          onClick={() => onSwitch(name)}
        >
          {t(`${name}_tab`)}
        </button>
      ))}
    </div>
  );
}

function panelOf({ view, tab, registerStep }: SignInState) {
  if (view === 'forgot') return RecoveryPanel;
  if (tab === 'phone') return PhonePanel;
  if (tab === 'login') return LoginPanel;
  return registerStep === 'otp' ? SignupCodePanel : RegisterPanel;
}

function Panel(props: PanelProps) {
  const Shown = panelOf(props.state);
  return <Shown {...props} />;
}
