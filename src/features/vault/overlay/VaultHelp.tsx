import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import './VaultHelp.css';

const CHAPTERS = [
  { title: 'sources_title', points: ['source_music', 'source_memo', 'source_mv', 'source_image'] },
  {
    title: 'rules_title',
    points: ['rule_pending', 'rule_music', 'rule_stem', 'rule_mv', 'rule_image', 'rule_memo', 'rule_library'],
  },
] as const;

/** Explains what the vault stores, and how many slots each kind of item takes. */
export function VaultHelp({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('memo');
  return (
    <Dialog
      title={t('vault.help.title')}
      closeLabel={t('vault.close')}
      classNames={{ overlay: 'vault-help-overlay', panel: 'vault-help' }}
      lead={<p className="vault-help-kicker">{t('vault.help.kicker')}</p>}
      onClose={onClose}
    >
      <div className="dialog-body">
        <p>{t('vault.help.intro')}</p>
        {CHAPTERS.map(({ title, points }) => (
          <section key={title}>
            <h3>{t(`vault.help.${title}`)}</h3>
            <ul>
              {points.map((point) => (
                <li key={point}>{t(`vault.help.${point}`)}</li>
              ))}
            </ul>
          </section>
        ))}
      </div>
    </Dialog>
  );
}
