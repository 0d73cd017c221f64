import type { JsonRecord } from '@/lib/values';
import { UI_LANGUAGES } from '@/texts/languages';
import { i18next } from '@/texts/setup';

const isUiLanguage = (language: unknown): language is string =>
  UI_LANGUAGES.some((known) => known === language);

/** Keeps the app's language and the one in the account's profile in sync. */
export function createLanguageSync(accountId: () => string | null, save: (language: string) => void) {
  // The language last written or adopted, so that adopting the profile's language doesn't write it back.
  let synced: string | null = null;

  function languageChanged(language: string): void {
    if (!isUiLanguage(language) || language === synced) return;
    synced = language;
    if (accountId()) save(language);
  }

  return {
    adopt({ preferred_language: preferred }: JsonRecord): void {
      synced = isUiLanguage(preferred) ? preferred : i18next.language;
      if (synced !== i18next.language) void i18next.changeLanguage(synced);
    },
    start(): () => void {
      i18next.on('languageChanged', languageChanged);
      return () => i18next.off('languageChanged', languageChanged);
    },
  };
}
