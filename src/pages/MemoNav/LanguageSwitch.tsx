/*
 * Shows the interface languages side by side in a single button and marks the current one. The
 * segments can't be tapped separately.
 */
import { useTranslation } from 'react-i18next';
import { nextLanguage, type TextEntry, UI_LANGUAGES } from '@/texts/languages';
import './LanguageSwitch.css';

/**
 * Each language is written in its own script, whatever the interface's language.
 */
const SEGMENTS: TextEntry = { 'zh-CN': '中', 'zh-TW': '繁', en: 'EN' };

/** Each tap chooses the next language. */
export function LanguageSwitch() {
  const { i18n } = useTranslation();
  return (
    <button
      type="button"
      className="memo-language"
      onClick={() => i18n.changeLanguage(nextLanguage(i18n.language))}
    >
      {UI_LANGUAGES.map((language) => (
        <span key={language} aria-current={language === i18n.language}>
          {SEGMENTS[language]}
        </span>
      ))}
    </button>
  );
}
