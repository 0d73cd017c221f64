import { useCallback, useEffect, useState, useTransition } from 'react';
import { useTranslation } from 'react-i18next';
import { latestOnly } from '@/lib/async/latestOnly';
import { warmUpMarkdown } from '@/lib/dom/markdown';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { isAndroid, isNativePlatform } from '@/platform/bridge';
import { openConsentBarrier } from '@/platform/consentBarrier';
import { exitApp, onBackButton } from '@/platform/plugins/appLifecycle';
import type { AppAgreement } from '@/services/account/agreements';
import {
  clearPrivacyConsent,
  readPrivacyConsent,
  savePrivacyConsent,
} from '@/services/account/privacyConsent';
import { errorText } from '@/services/api/errorText';
import { loadPrivacyPolicy } from './policy';

export type ConsentState =
  | { status: 'loading' | 'accepted' | 'rejected' }
  | { status: 'ready'; policy: AppAgreement }
  | { status: 'error'; message: string };

/** Whether the current policy is accepted on this device, and the functions to accept or reject it. */
export function usePrivacyConsent() {
  const { t } = useTranslation();
  const [state, setState] = useState<ConsentState>({ status: 'loading' });
  const [loads] = useState(latestOnly);
  const [isEntering, startEntering] = useTransition();

  // In a transition, so that the gate stays on the screen until the app's code has loaded.
  const showApp = useCallback(() => startEntering(() => setState({ status: 'accepted' })), []);

  const load = useCallback(async () => {
    const isCurrent = loads.begin();
    const fail = (error: unknown) => {
      if (isCurrent()) setState({ status: 'error', message: errorText(error, '') });
    };
    setState({ status: 'loading' });
    try {
      const policy = await loadPrivacyPolicy(fail);
      if (!isCurrent()) return;
      if (!policy) setState({ status: 'error', message: 'privacy_policy_unavailable' });
      else if (readPrivacyConsent()?.version === policy.version) showApp();
      else setState({ status: 'ready', policy });
    } catch (error) {
      fail(error);
    }
  }, [loads, showApp]);

  useEffect(() => {
    void load();
    return () => loads.end();
  }, [load, loads]);

  // Loads the Markdown renderer while the policy is fetched, but never before the first paint.
  useEffect(() => (readPrivacyConsent() ? undefined : warmUpMarkdown()), []);

  useRetryOnWake(state.status === 'error', load);

  useEffect(() => {
    if (state.status === 'accepted') openConsentBarrier();
  }, [state.status]);

  // Behind the gate, the app has its own listener.
  const isGateShown = state.status !== 'accepted';
  useEffect(
    () => (isGateShown && isAndroid() ? onBackButton(() => void exitApp()) : undefined),
    [isGateShown],
  );

  function accept(policy: AppAgreement): void {
    try {
      savePrivacyConsent(policy.version);
      showApp();
    } catch {
      setState({ status: 'error', message: t('privacy_gate.storage_failed') });
    }
  }

  function reject(): void {
    clearPrivacyConsent();
    setState({ status: 'rejected' });
    if (isNativePlatform()) exitApp().catch(() => {});
  }

  return { state, isEntering, load, accept, reject };
}
