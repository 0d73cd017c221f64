import { useTranslation } from 'react-i18next';
import { SidebarItem } from './rows';
import { SidebarIcon } from './SidebarIcon';

const SIDEBAR_LANGUAGES = [
  { code: 'zh-CN', label: '简体中文' },
  { code: 'zh-TW', label: '繁體中文' },
  { code: 'en', label: 'English' },
] as const;

export function LanguageItem() {
  const { t, i18n } = useTranslation('common');
  const position = SIDEBAR_LANGUAGES.findIndex(({ code }) => code === i18n.language);
  const current = SIDEBAR_LANGUAGES[position] ?? SIDEBAR_LANGUAGES[0];
  const next = SIDEBAR_LANGUAGES[position + 1] ?? SIDEBAR_LANGUAGES[0];

  return (
    <SidebarItem icon="globe" label={t('sidebar.language')} onClick={() => i18n.changeLanguage(next.code)}>
      <span className="sidebar-item-value">{current.label}</span>
      <SidebarIcon name="cycle" />
    </SidebarItem>
  );
}
