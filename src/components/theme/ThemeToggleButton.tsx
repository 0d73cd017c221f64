import { type AppTheme, useTheme } from '@/state/theme';
import { ThemeGlyph } from './ThemeGlyph';
import { nextTheme } from './themeCycle';

const LABELS: Record<AppTheme, string> = { aurora: '极光', dark: '白金', light: '明亮' };

interface ThemeToggleButtonProps {
  className?: string;
  /** Themes that the page doesn't support. */
  excludeThemes?: readonly AppTheme[];
}

export function ThemeToggleButton({ className = 'header-btn', excludeThemes = [] }: ThemeToggleButtonProps) {
  const { theme, displayTheme, setTheme } = useTheme();
  const shown = excludeThemes.includes(theme) ? displayTheme : theme;
  return (
    <button
      type="button"
      className={className}
      title={LABELS[shown]}
      onClick={() => setTheme(nextTheme(shown, excludeThemes))}
    >
      <ThemeGlyph theme={shown} />
    </button>
  );
}
