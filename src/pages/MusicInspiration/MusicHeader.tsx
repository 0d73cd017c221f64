import { useTranslation } from 'react-i18next';
import { ThemeToggleButton } from '@/components/theme/ThemeToggleButton';

const BRAND = 'VESARO';

export function MusicHeader() {
  const { t } = useTranslation('inspiration');
  const title = t('pageTitle');
  const hasBrand = title.startsWith(BRAND);

  return (
    <header className="insp-header">
      <div className="insp-title-row">
        <h1 className="insp-title">
          {hasBrand ? BRAND : title}
          {hasBrand && <span>{title.slice(BRAND.length)}</span>}
        </h1>
        <span className="insp-dot-grid" />
        <ThemeToggleButton excludeThemes={['light']} />
      </div>
      <div className="insp-top-tabs">
        <button type="button" className="on" aria-current="page">
          {t('topTabMusic')}
        </button>
        <button type="button" title={t('topTabSingerComingSoon')} disabled>
          {t('topTabSinger')}
        </button>
      </div>
    </header>
  );
}
