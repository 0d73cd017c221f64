import { readText, writeText } from '@/lib/storage/storedRecord';
import { APP_THEMES, type AppTheme } from '@/state/theme';

/** The inline script of the document also reads this key, before anything is drawn. */
const THEME_KEY = 'vesaro-app-theme';

export function readStoredTheme(): AppTheme {
  const stored = readText(THEME_KEY);
  return APP_THEMES.find((theme) => theme === stored) ?? 'dark';
}

export const storeTheme = (theme: AppTheme): boolean => writeText(THEME_KEY, theme);
