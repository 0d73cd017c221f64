import { useTranslation } from 'react-i18next';
import { UI_LANGUAGES, type UiLanguage } from '@/texts/dictionary';
import './LanguageSwitch.css';

const SEGMENTS: Record<UiLanguage, string> = { 'zh-CN': '中', 'zh-TW': '繁', en: 'EN' };

/** Each tap chooses the next language. */
export function LanguageSwitch() {
  const { i18n } = useTranslation();
  const current = (UI_LANGUAGES as readonly string[]).indexOf(i18n.language);
  const next = UI_LANGUAGES[(current + 1) % UI_LANGUAGES.length];

  return (
    <button type="button" className="memo-language" onClick={() => i18n.changeLanguage(next)}>
      {UI_LANGUAGES.map((language, index) => (
        <span key={language} aria-current={index === current}>
          {SEGMENTS[language]}
        </span>
      ))}
    </button>
  );
}
