import { type MouseEvent, type ReactNode, useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { MarkdownText } from '@/components/controls/MarkdownText/MarkdownText';
import { focusContainer } from '@/lib/dom/focusContainer';
import { isNativePlatform } from '@/platform/bridge';
import { openInAppBrowser } from '@/platform/plugins/inAppBrowser';
import { bffUrl } from '@/platform/urls';
import type { AppAgreement } from '@/services/account/agreements';
import { usePrivacyConsent } from './usePrivacyConsent';
import './PrivacyGate.css';

interface PrivacyGateProps {
  /** Called when the gate shows the policy, or why there is none. */
  onShown: () => void;
  children: ReactNode;
}

/** Blocks the whole app until the current privacy policy is accepted on this device. */
export function PrivacyGate({ onShown, children }: PrivacyGateProps) {
  const { t } = useTranslation();
  const { state, isEntering, load, accept, reject } = usePrivacyConsent();
  const isShown = state.status !== 'loading' && state.status !== 'accepted';
  useEffect(() => {
    if (isShown) onShown();
  }, [isShown, onShown]);

  switch (state.status) {
    case 'accepted':
      return children;
    case 'loading':
      return (
        <div className="privacy-gate privacy-gate--centered">
          <p role="status">{t('privacy_gate.loading')}</p>
        </div>
      );
    case 'error':
      return (
        <SmallPanel
          title={t('privacy_gate.load_failed_title')}
          message={state.message || t('privacy_gate.load_failed')}
        >
          <button type="button" className="button button--primary privacy-gate-primary" onClick={load}>
            {t('privacy_gate.retry')}
          </button>
        </SmallPanel>
      );
    case 'rejected':
      return (
        <SmallPanel title={t('privacy_gate.rejected_title')} message={t('privacy_gate.rejected_message')}>
          <button type="button" className="button privacy-gate-secondary" onClick={load}>
            {t('privacy_gate.view_again')}
          </button>
        </SmallPanel>
      );
    case 'ready':
      return (
        <PolicyDialog
          policy={state.policy}
          isAccepted={isEntering}
          onAccept={() => accept(state.policy)}
          onReject={reject}
        />
      );
  }
}

function SmallPanel({ title, message, children }: { title: string; message: string; children: ReactNode }) {
  return (
    <div className="privacy-gate privacy-gate--centered">
      <section className="privacy-gate-panel privacy-gate-panel--small text-panel" role="alert">
        <h1>{title}</h1>
        <p>{message}</p>
        {children}
      </section>
    </div>
  );
}

interface PolicyDialogProps {
  policy: AppAgreement;
  /** The policy is accepted, and the app is still loading. */
  isAccepted: boolean;
  onAccept: () => void;
  onReject: () => void;
}

function PolicyDialog({ policy, isAccepted, onAccept, onReject }: PolicyDialogProps) {
  const { t } = useTranslation();
  const dialog = useRef<HTMLElement>(null);
  useEffect(() => {
    focusContainer(dialog.current!);
    return () => {
      const nextHeading = document.querySelector<HTMLElement>('#root h1');
      if (nextHeading) focusContainer(nextHeading);
    };
  }, []);
  return (
    <div className="privacy-gate">
      <section
        ref={dialog}
        className="privacy-gate-panel text-panel"
        role="dialog"
        aria-modal="true"
        aria-labelledby="privacy-gate-title"
      >
        <header className="privacy-gate-header">
          <span className="privacy-gate-eyebrow">VESARO</span>
          <h1 id="privacy-gate-title">{t('privacy_gate.title')}</h1>
          <p>{t('privacy_gate.message')}</p>
          <a
            href={bffUrl('/api/app/privacy-policy.html')}
            target="_blank"
            rel="noopener noreferrer"
            onClick={openFullPolicy}
          >
            {t('privacy_gate.open_in_browser')}
          </a>
        </header>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: makes the text scrollable with the keyboard. */}
        <div className="privacy-gate-content text-panel-content" tabIndex={0}>
          <h2 className="privacy-gate-content-heading">{policy.title}</h2>
          <MarkdownText text={policy.content} />
        </div>
        <footer className="privacy-gate-actions">
          <button type="button" className="button privacy-gate-secondary" onClick={onReject}>
            {t('privacy_gate.reject')}
          </button>
          <button
            type="button"
            className="button button--primary privacy-gate-primary"
            disabled={isAccepted}
            onClick={onAccept}
          >
            {t('privacy_gate.accept')}
          </button>
        </footer>
      </section>
    </div>
  );
}

/** In the phone shell, following the link would replace the app. */
function openFullPolicy(event: MouseEvent<HTMLAnchorElement>): void {
  if (!isNativePlatform()) return;
  event.preventDefault();
  const url = event.currentTarget.href;
  openInAppBrowser(url).catch(() => window.open(url, '_blank', 'noopener,noreferrer'));
}
