import { Fragment } from 'react';
import { useTranslation } from 'react-i18next';
import { isEnglish } from '@/features/generation/stylePicker/labels';
import { UI_LANGUAGES, type UiLanguage } from '@/texts/dictionary';
import './PageHeader.css';

const SHORT_NAMES = { 'zh-CN': '简', 'zh-TW': '繁', en: 'EN' };

function LanguageToggle() {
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

export function PageHeader() {
  const { t, i18n } = useTranslation('coverMusic');
  return (
    <header className="cm-header" data-english={isEnglish(i18n.language)}>
      <h1>
        {t('page_title')} <span>{t('page_title_sub')}</span>
        <svg viewBox="0 0 28 28" fill="none" stroke="currentColor" aria-hidden="true">
          <circle cx="14" cy="14" r="13" strokeDasharray="60 8 5 8" opacity="0.5" />
          <circle cx="14" cy="14" r="8" strokeDasharray="38 12" />
          <circle cx="14" cy="14" r="2" fill="currentColor" />
        </svg>
      </h1>
      <p>{t('page_title_en')}</p>
      <LanguageToggle />
    </header>
  );
}
