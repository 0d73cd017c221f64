import { useTranslation } from 'react-i18next';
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

export function ModuleErrorCard({ title, onReload }: { title: string; onReload: () => void }) {
  const { t } = useTranslation('discover');
  return (
    <section className="dv2-status-card" role="alert">
      <p className="dv2-kicker">MODULE</p>
      <h2>{title}</h2>
      <p className="dv2-status-text">{t('module_crashed')}</p>
      <button type="button" className="button button--small" onClick={onReload}>
        {t('module_reload')}
      </button>
    </section>
  );
}
