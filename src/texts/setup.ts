import { fetchTextTable } from 'virtual:texts';
import i18next from 'i18next';
import { initReactI18next, setI18n } from 'react-i18next';
import { latestOnly } from '@/lib/async/latestOnly';
import { FALLBACK_LANGUAGE, uiLanguage } from './languages';
import { startLanguage, storeLanguage } from './startLanguage';
import { createTextLoader } from './textLoader';

const hasPage = typeof document !== 'undefined';

// The `lang` attribute selects the voice of screen readers and the regional form of Chinese characters.
i18next.on('languageChanged', (code) => {
  if (!hasPage) return;
  document.documentElement.lang = uiLanguage(code);
  storeLanguage(code);
});

void i18next.use(initReactI18next).init({
  resources: {},
  lng: hasPage ? startLanguage() : FALLBACK_LANGUAGE,
  defaultNS: 'common',
  fallbackLng: FALLBACK_LANGUAGE,
  load: 'currentOnly',
  keySeparator: false,
  nsSeparator: false,
  interpolation: { escapeValue: false },
  react: { useSuspense: false },
});
// React copies all own properties of its instance for every component that shows texts. An heir has none.
setI18n(Object.create(i18next));

const loader = createTextLoader({
  fetchTable: fetchTextTable,
  hasTable: (language, namespace) => i18next.hasResourceBundle(language, namespace),
  addTable: (language, namespace, table) =>
    i18next.addResourceBundle(language, namespace, table, false, false, { skipCopy: true }),
});
loader.require(['common']);

/** Declares namespaces as in use. The build adds this call to every module that names one. */
export const requireTexts = loader.require;

/** Fetches what is in use and still missing. */
export const loadTexts = (language = i18next.language): Promise<void> => loader.load(uiLanguage(language));

const modulesWithTexts = new WeakSet<object>();

/**
 * The build wraps every lazy import of the app's own code in this. A module whose texts were loaded once
 * doesn't wait again, so that another module's missing dictionary can't make it fail.
 */
export async function withTexts<Module extends object>(module: Module): Promise<Module> {
  if (!modulesWithTexts.has(module)) await loadTexts();
  modulesWithTexts.add(module);
  return module;
}

const switchLanguage = i18next.changeLanguage.bind(i18next);
const languageChanges = latestOnly();

// Overridden on the instance, so that no caller can switch to a language whose texts aren't loaded.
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
  // i18next resolves its language from the tables that are loaded.
  await switchLanguage(i18next.language);
}

export { i18next };
