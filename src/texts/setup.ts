import { type LanguageTables, loadLanguage, namespaceNames } from 'virtual:texts';
import i18next, { type BackendModule } from 'i18next';
import LanguageDetector from 'i18next-browser-languagedetector';
import { initReactI18next } from 'react-i18next';

/** The stored language; a device setting, which outlives every account. */
const LANGUAGE_KEY = 'i18n_lang';

/** Codes of other languages stay as they are and show the fallback's texts. */
function convertDetectedLanguage(code: string): string {
  if (code.startsWith('zh-TW') || code.startsWith('zh-HK')) return 'zh-TW';
  if (code.startsWith('zh')) return 'zh-CN';
  if (code.startsWith('en')) return 'en';
  return code;
}

/** Each language's texts are a file of their own, fetched before the language becomes the current one. */
const languageFiles: BackendModule = {
  type: 'backend',
  init() {},
  read(language, namespace, done) {
    loadLanguage(language).then(
      (tables: LanguageTables) => done(null, tables[namespace] ?? {}),
      (error: Error) => done(error, false),
    );
  },
};

// Screen readers choose their voice by it, browsers the form of the characters.
i18next.on('languageChanged', () => {
  if (typeof document !== 'undefined') document.documentElement.lang = i18next.resolvedLanguage ?? 'zh';
});

/** Settles when the current language and its fallback are there; everything after it can translate. */
export const textsReady: Promise<unknown> = i18next
  .use(LanguageDetector)
  .use(languageFiles)
  .use(initReactI18next)
  .init({
    ns: namespaceNames,
    defaultNS: 'common',
    fallbackLng: 'zh-CN',
    load: 'currentOnly',
    keySeparator: false,
    nsSeparator: false,
    interpolation: { escapeValue: false },
    detection: {
      order: ['querystring', 'localStorage', 'navigator'],
      lookupQuerystring: 'lang',
      lookupLocalStorage: LANGUAGE_KEY,
      caches: ['localStorage'],
      convertDetectedLanguage,
    },
    react: { useSuspense: false },
  });

export { i18next };
