/*
 * Draws the section with the about entries and the legal notes below them. The rows come from
 * ABOUT_KINDS, so a kind that is added to ABOUT_TITLES gets its row without a change here. A press
 * only hands the kind to the parent, which decides what opens.
 */
import { useTranslation } from 'react-i18next';
import { APP_FILING_NUMBER, APP_FILING_URL, COMPLAINTS_EMAIL, MAKER_NAME } from '@/platform/settings';
import { ABOUT_KINDS, ABOUT_TITLES, type AboutKind } from '../model/aboutKinds';
import { SidebarItem, SidebarSection } from './rows';

/**
 * The maker, the filing number and the complaints address are left out if their settings are
 * empty. An empty filing URL becomes undefined, because an empty href would link to the current
 * page.
 */
export function AboutSection({ onAbout }: { onAbout: (kind: AboutKind) => void }) {
  const { t } = useTranslation('common');
  return (
    <SidebarSection icon="info" title={t('sidebar.about_vesaro')}>
      {ABOUT_KINDS.map((kind) => (
        <SidebarItem
          key={kind}
          icon={kind === 'version' ? 'cycle' : 'document'}
          label={t(ABOUT_TITLES[kind])}
          onClick={() => onAbout(kind)}
        />
      ))}
      <section className="sidebar-hint sidebar-legal" aria-label={t('sidebar.copyright_label')}>
        {MAKER_NAME && <p>© {MAKER_NAME}</p>}
        <p>{t('sidebar.copyright_rights')}</p>
        {APP_FILING_NUMBER && (
          <a href={APP_FILING_URL || undefined} target="_blank" rel="noopener noreferrer">
            {t('sidebar.app_filing_notice', { number: APP_FILING_NUMBER })}
          </a>
        )}
        {COMPLAINTS_EMAIL && (
          <a href={`mailto:${COMPLAINTS_EMAIL}`}>
            {t('sidebar.complaint_report_email', { email: COMPLAINTS_EMAIL })}
          </a>
        )}
      </section>
    </SidebarSection>
  );
}
