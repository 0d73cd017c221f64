import { APP_THEMES, type AppTheme } from '@/state/theme';

const ROUTE_SYNC = 'theme-route-sync';

function applyThemeClasses(theme: AppTheme): void {
  const { classList } = document.documentElement;
  classList.remove(...APP_THEMES.map((name) => `theme-${name}`), 'sun-mode');
  classList.add(`theme-${theme}`);
  if (theme === 'light') classList.add('sun-mode');
}

/**
 * Shows a theme. The first one appears without a transition, later ones fade, and one that a page forces
 * appears at once. Returns a cleanup function.
 */
export function showTheme(theme: AppTheme, isForced: boolean): () => void {
  const { classList } = document.documentElement;
  if (isForced) classList.add(ROUTE_SYNC);
  applyThemeClasses(theme);
  let frame = requestAnimationFrame(() => {
    classList.add('theme-ready');
    if (isForced) frame = requestAnimationFrame(() => classList.remove(ROUTE_SYNC));
  });
  return () => {
    cancelAnimationFrame(frame);
    classList.remove(ROUTE_SYNC);
  };
}
