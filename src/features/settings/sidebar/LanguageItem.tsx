/*
 * Shows the current interface language, and a press switches to the one that nextLanguage returns
 * for it. The new language comes back through useTranslation, so no state is kept here.
 */
import { useTranslation } from 'react-i18next';
import { LANGUAGES, nextLanguage, uiLanguage } from '@/texts/languages';
import { SidebarItem } from './rows';
import { SidebarIcon } from './SidebarIcon';

export function LanguageItem() {
  const { t, i18n } = useTranslation('common');
  return (
    <SidebarItem
      icon="globe"
      label={t('sidebar.language')}
      onClick={() => i18n.changeLanguage(nextLanguage(i18n.language))}
    >
      <span className="sidebar-item-value">{LANGUAGES[uiLanguage(i18n.language)].name}</span>
      <SidebarIcon name="cycle" />
    </SidebarItem>
  );
}
