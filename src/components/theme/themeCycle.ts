import { APP_THEMES, type AppTheme } from '@/state/theme';

/** The theme after `shown`, skipping the excluded ones; the first one if `shown` is excluded itself. */
export function nextTheme(shown: AppTheme, excluded: readonly AppTheme[] = []): AppTheme {
  const cycle = APP_THEMES.filter((theme) => !excluded.includes(theme));
  return cycle[(cycle.indexOf(shown) + 1) % cycle.length] ?? shown;
}
