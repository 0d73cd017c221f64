/*
 * Draws the cards that stand in for modules that can't be shown. One covers the whole list and
 * leaves the retry to its caller; the other covers a single crashed module and works from the
 * crash it is given, by button or, after a failed module fetch, by a retry on wake.
 */
import { useTranslation } from 'react-i18next';
import { retryAfterCrash } from '@/components/layout/crashRecovery';
import type { Crash } from '@/components/layout/ErrorBoundary';
import { succeeds } from '@/lib/async/succeeds';
import { ModuleFetchError } from '@/lib/react/lazyComponent';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import './StatusCards.css';

export function DiscoverStatusCard({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation('discover');
  const { t: tCommon } = useTranslation('common');
  return (
    <section className="dv2-status-card" role="status">
      <p className="dv2-kicker">MODULES</p>
      <h2>{t('modules_unavailable')}</h2>
      <p className="dv2-status-text">{t('modules_unavailable_hint')}</p>
      <button type="button" className="button button--small" onClick={onRetry}>
        {tCommon('btn.retry')}
      </button>
    </section>
  );
}

export function ModuleErrorCard({ title, crash }: { title: string; crash: Crash }) {
  const { t } = useTranslation('discover');
  const { error, reset } = crash;
  // The hook is called on every render, as hooks must be, so the kind of error is passed as a
  // condition. The check inside narrows the type again for `fetchAgain`. The reset waits for a
  // successful fetch; until then the card stays.
  useRetryOnWake(error instanceof ModuleFetchError, async () => {
    if (error instanceof ModuleFetchError && (await succeeds(error.fetchAgain()))) reset();
  });
  return (
    <section className="dv2-status-card" role="alert">
      <p className="dv2-kicker">MODULE</p>
      <h2>{title}</h2>
      <p className="dv2-status-text">{t('module_crashed')}</p>
      <button type="button" className="button button--small" onClick={() => retryAfterCrash(crash)}>
        {t('module_reload')}
      </button>
    </section>
  );
}
