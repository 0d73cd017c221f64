import { Fragment } from 'react';
import { useTranslation } from 'react-i18next';
import { LANGUAGES, nextLanguage, UI_LANGUAGES } from '@/texts/languages';
import './LanguageToggle.css';

export function LanguageToggle() {
  const { t, i18n } = useTranslation('common');
  return (
    <button
      type="button"
      className="cm-language"
      aria-label={t('sidebar.language')}
      onClick={() => i18n.changeLanguage(nextLanguage(i18n.language))}
    >
      {UI_LANGUAGES.map((code, index) => (
        <Fragment key={code}>
          {index > 0 && '/'}
          <span data-current={code === i18n.language}>{LANGUAGES[code].shortName}</span>
        </Fragment>
      ))}
    </button>
  );
}
