import { fetchTextTable } from 'virtual:texts';
import i18next from 'i18next';
import LanguageDetector from 'i18next-browser-languagedetector';
import { initReactI18next } from 'react-i18next';
import { latestOnly } from '@/lib/async/latestOnly';
import { UI_LANGUAGES } from './dictionary';
import { createTextLoader } from './textLoader';

/** The stored language; a device setting, which outlives every account. */
const LANGUAGE_KEY = 'i18n_lang';
const FALLBACK_LANGUAGE = 'zh-CN';
const hasPage = typeof document !== 'undefined';

/** Codes of other languages stay as they are and show the fallback's texts. */
function convertDetectedLanguage(code: string): string {
  if (code.startsWith('zh-TW') || code.startsWith('zh-HK')) return 'zh-TW';
  if (code.startsWith('zh')) return 'zh-CN';
  if (code.startsWith('en')) return 'en';
  return code;
}

/** The build fills each language's gaps, so one table for each namespace is all that a language needs. */
const tableLanguage = (code: string | undefined): string =>
  UI_LANGUAGES.find((language) => language === code) ?? FALLBACK_LANGUAGE;

// Screen readers choose their voice by it, browsers the form of the characters.
i18next.on('languageChanged', (code) => {
  if (hasPage) document.documentElement.lang = tableLanguage(code);
});

void i18next
  .use(LanguageDetector)
  .use(initReactI18next)
  .init({
    resources: {},
    lng: hasPage ? undefined : FALLBACK_LANGUAGE,
    defaultNS: 'common',
    fallbackLng: FALLBACK_LANGUAGE,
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

const loader = createTextLoader({
  fetchTable: fetchTextTable,
  hasTable: (language, namespace) => i18next.hasResourceBundle(language, namespace),
  addTable: (language, namespace, table) => i18next.addResourceBundle(language, namespace, table),
});
loader.require(['common']);

/** Declares namespaces as in use. The build adds this call to every module that names one. */
export const requireTexts = loader.require;

/** Fetches what is in use and still missing. */
export const loadTexts = (language = i18next.language): Promise<void> => loader.load(tableLanguage(language));

const modulesWithTexts = new WeakSet<object>();

/**
 * The build passes every lazy import of the app's own code through this. A module that once had its texts doesn't
 * wait again, so that another module's missing dictionary can't make it fail.
 */
export async function withTexts<Module extends object>(module: Module): Promise<Module> {
  if (!modulesWithTexts.has(module)) await loadTexts();
  modulesWithTexts.add(module);
  return module;
}

const switchLanguage = i18next.changeLanguage.bind(i18next);
const languageChanges = latestOnly();

// Replaced on the instance, so that no caller can switch to a language whose texts aren't there.
i18next.changeLanguage = async (language, callback) => {
  const isNewest = languageChanges.begin();
  try {
    await loadTexts(language);
    if (isNewest()) await switchLanguage(language, callback);
  } catch (error) {
    console.error('[i18n] The language could not be loaded and stays as it was:', error);
  }
  return i18next.t;
};

/** To be awaited before the first render. */
export async function loadStartTexts(): Promise<void> {
  await loadTexts();
  // The framework resolves its language by the tables it has.
  await switchLanguage(i18next.language);
}

export { i18next };
