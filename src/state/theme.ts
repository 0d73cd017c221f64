import { createContext, useContext } from 'react';

export const APP_THEMES = ['aurora', 'dark', 'light'] as const;
export type AppTheme = (typeof APP_THEMES)[number];

export interface ThemeContextValue {
  /** The user's choice. */
  theme: AppTheme;
  /** The theme on the screen: some pages are dark whatever the user has chosen. */
  displayTheme: AppTheme;
  /** The light theme is shown. */
  isSunMode: boolean;
  themeName: 'light' | 'dark';
  /** Moves the choice on to the next theme. */
  toggleTheme(): void;
  setTheme(theme: AppTheme): void;
  /** Shows another theme than the chosen one for as long as a page wants it; null ends that. */
  setDisplayThemeOverride(theme: AppTheme | null): void;
}

export const ThemeContext = createContext<ThemeContextValue>({
  theme: 'dark',
  displayTheme: 'dark',
  isSunMode: false,
  themeName: 'dark',
  toggleTheme: () => {},
  setTheme: () => {},
  setDisplayThemeOverride: () => {},
});

export const useTheme = (): ThemeContextValue => useContext(ThemeContext);
