import { createButton } from '@/lib/dom/createElement';
import { writeText } from '@/lib/storage/storedRecord';
import { asLifeTheme, LIFE_THEMES, type LifeTheme } from '@/services/insight/model/lifeChart/themes';
import { createIcon } from './controls';

const THEME_KEY = 'life_sim_theme';
const THEME_ICONS = { aurora: '✦', platinum: '☽' };
const THEME_TITLES = { aurora: '极光', platinum: '白金', light: '明亮' };

/** Set by a script in the document's head before the first paint. */
export const currentTheme = (): LifeTheme => asLifeTheme(document.documentElement.dataset.theme);

/**
 * The theme button. `onApplied` is called after every change of the
 * theme, `onToggled` only after the user's own.
 */
export function createThemeSwitch(onApplied: () => void, onToggled?: () => void) {
  const button = createButton('life-theme-button', toggleTheme);
  button.setAttribute('aria-label', '切换主题');

  function updateThemeIcon(): void {
    const theme = currentTheme();
    button.title = THEME_TITLES[theme];
    button.replaceChildren(theme === 'light' ? createIcon('sun') : THEME_ICONS[theme]);
  }

  function applyTheme(name: unknown): void {
    const theme = asLifeTheme(name);
    document.documentElement.dataset.theme = theme;
    writeText(THEME_KEY, theme);
    updateThemeIcon();
    onApplied();
  }

  function toggleTheme(): void {
    applyTheme(LIFE_THEMES[(LIFE_THEMES.indexOf(currentTheme()) + 1) % LIFE_THEMES.length]);
    onToggled?.();
  }

  updateThemeIcon();
  return { button, applyTheme };
}
