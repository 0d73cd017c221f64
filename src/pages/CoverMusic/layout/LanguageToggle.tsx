import { Fragment } from 'react';
import { useTranslation } from 'react-i18next';
import { UI_LANGUAGES, type UiLanguage } from '@/texts/dictionary';
import './LanguageToggle.css';

const SHORT_NAMES = { 'zh-CN': '简', 'zh-TW': '繁', en: 'EN' };

export function LanguageToggle() {
  const { t, i18n } = useTranslation('common');
  const position = UI_LANGUAGES.indexOf(i18n.language as UiLanguage);
  return (
    <button
      type="button"
      className="cm-language"
      aria-label={t('sidebar.language')}
      onClick={() => i18n.changeLanguage(UI_LANGUAGES[position + 1] ?? UI_LANGUAGES[0])}
    >
      {UI_LANGUAGES.map((code, index) => (
        <Fragment key={code}>
          {index > 0 && '/'}
          <span data-current={index === position}>{SHORT_NAMES[code]}</span>
        </Fragment>
      ))}
    </button>
  );
}
