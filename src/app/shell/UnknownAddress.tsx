import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import './UnknownAddress.css';

/** Shown for an old or mistyped link. */
export function UnknownAddress() {
  const { t } = useTranslation('common');
  return (
    <main className="unknown-address">
      <GlyphNotice glyph="✦">{t('unknown_address.text')}</GlyphNotice>
      <Link className="button button--primary" to="/discover-v2" replace>
        {t('unknown_address.action')}
      </Link>
    </main>
  );
}
