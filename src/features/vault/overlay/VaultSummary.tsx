import { useTranslation } from 'react-i18next';
import { useMembershipAccount } from '@/services/membership/hooks';
import { countText, formatGridSlots, type VaultStats } from '../model/stats';
import './VaultSummary.css';

interface VaultSummaryProps {
  active: boolean;
  /** Null while something isn't loaded. */
  stats: VaultStats | null;
  onPublish: () => void;
}

export function VaultSummary({ active, stats, onPublish }: VaultSummaryProps) {
  const { t } = useTranslation('memo');
  const { t: publishText } = useTranslation('publishWork');
  const { account } = useMembershipAccount({ enabled: active });
  const metrics = [
    { label: t('vault.summary_grid'), value: account ? formatGridSlots(account.available_grid_units) : '-' },
    { label: t('vault.summary_stored'), value: stats ? countText(stats.saved, stats.hasMore) : '-' },
    { label: '24h', value: stats ? countText(stats.pending, stats.hasMore) : '-' },
    { label: t('vault.summary_points'), value: account?.available_points ?? '-' },
  ];

  return (
    <footer className="vault-summary">
      <button type="button" className="button button--small button--primary" onClick={onPublish}>
        {publishText('title')}
      </button>
      <dl>
        {metrics.map(({ label, value }) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </footer>
  );
}
