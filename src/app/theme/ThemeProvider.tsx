import { type ReactNode, useCallback, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { useLocation } from 'react-router';
import { nextTheme } from '@/components/theme/themeCycle';
import { styleSystemBars } from '@/platform/bridge';
import { type AppTheme, ThemeContext, type ThemeContextValue } from '@/state/theme';
import { isDarkOnlyPath } from './darkOnlyPaths';
import { showTheme } from './rootClasses';
import { readStoredTheme, storeTheme } from './storedTheme';

export function ThemeProvider({ children }: { children: ReactNode }) {
  const isDarkOnly = isDarkOnlyPath(useLocation().pathname);
  const [theme, setTheme] = useState(readStoredTheme);
  const [override, setDisplayThemeOverride] = useState<AppTheme | null>(null);

  const isForcedDark = theme === 'light' && isDarkOnly;
  const displayTheme = isForcedDark ? 'dark' : (override ?? theme);

  useLayoutEffect(() => showTheme(displayTheme, isForcedDark), [displayTheme, isForcedDark]);
  useEffect(() => void storeTheme(theme), [theme]);
  useEffect(() => styleSystemBars(displayTheme === 'light' ? 'light' : 'dark'), [displayTheme]);

  const toggleTheme = useCallback(() => {
    setTheme((choice) =>
      isDarkOnly ? nextTheme(choice === 'light' ? 'dark' : choice, ['light']) : nextTheme(choice),
    );
  }, [isDarkOnly]);

  const value = useMemo<ThemeContextValue>(() => {
    const isSunMode = displayTheme === 'light';
    return {
      theme,
      displayTheme,
      isSunMode,
      themeName: isSunMode ? 'light' : 'dark',
      toggleTheme,
      setTheme,
      setDisplayThemeOverride,
    };
  }, [theme, displayTheme, toggleTheme]);

  return <ThemeContext value={value}>{children}</ThemeContext>;
}
