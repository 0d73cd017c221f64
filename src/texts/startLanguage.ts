import { readText, writeText } from '@/lib/storage/storedRecord';
import { findLanguage } from './languages';

/** A device setting, which outlives every account. */
const LANGUAGE_KEY = 'i18n_lang';

export const storeLanguage = (code: string): void => void writeText(LANGUAGE_KEY, code);

/** The code of any other language is kept as it is, and shows the fallback's texts. */
export function startLanguage(): string {
  const linked = new URLSearchParams(window.location.search).get('lang');
  const code = linked || readText(LANGUAGE_KEY) || navigator.language;
  return findLanguage(code) ?? code;
}
