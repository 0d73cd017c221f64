import { APP_THEMES, type AppTheme } from '@/state/theme';

/** The theme after `shown` among those that aren't excluded; the first one when `shown` isn't among them. */
export function nextTheme(shown: AppTheme, excluded: readonly AppTheme[] = []): AppTheme {
  const cycle = APP_THEMES.filter((theme) => !excluded.includes(theme));
  return cycle[(cycle.indexOf(shown) + 1) % cycle.length] ?? shown;
}
