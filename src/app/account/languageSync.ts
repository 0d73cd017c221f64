import { userRecord } from '@/lib/storage/userRecord';
import type { JsonRecord } from '@/lib/values';
import { UI_LANGUAGES } from '@/texts/languages';
import { i18next } from '@/texts/setup';

const isUiLanguage = (language: unknown): language is string =>
  UI_LANGUAGES.some((known) => known === language);

/** What the user chose, until the profile has it: else the next start would go back to the former language. */
const unsaved = userRecord<string>({
  key: (authUid) => `vesaro_chosen_language_${authUid}`,
  parse: (value) => (isUiLanguage(value) ? value : null),
});

/** Keeps the app's language and the one in the account's profile alike. */
export function createLanguageSync(
  accountId: () => string | null,
  save: (authUid: string, language: string, onSaved: () => void) => void,
) {
  // What was last written or adopted, so that adopting the profile's language doesn't write it back.
  let synced: string | null = null;

  function send(authUid: string, language: string): void {
    unsaved.write(authUid, language);
    save(authUid, language, () => {
      if (unsaved.read(authUid) === language) unsaved.remove(authUid);
    });
  }

  function languageChanged(language: string): void {
    if (!isUiLanguage(language) || language === synced) return;
    synced = language;
    const authUid = accountId();
    if (authUid) send(authUid, language);
  }

  return {
    adopt(authUid: string, { preferred_language: preferred }: JsonRecord): void {
      const chosen = unsaved.read(authUid);
      if (chosen) send(authUid, chosen);
      synced = chosen ?? (isUiLanguage(preferred) ? preferred : i18next.language);
      if (synced !== i18next.language) void i18next.changeLanguage(synced);
    },
    start(): () => void {
      i18next.on('languageChanged', languageChanged);
      return () => i18next.off('languageChanged', languageChanged);
    },
  };
}
