import { readText, writeText } from '@/lib/storage/storedRecord';

/** In the order of the switcher. */
const MBTI_RESULT_THEMES = ['cosmos', 'neris', 'aurora', 'void'] as const;
export type MbtiTheme = (typeof MBTI_RESULT_THEMES)[number];

/** From the theme's background to its accent. */
export const MBTI_THEME_SWATCHES: Record<MbtiTheme, string> = {
  cosmos: 'linear-gradient(135deg,#080812,#7b5ea7)',
  neris: 'linear-gradient(135deg,#f0f4f8,#4298b5)',
  aurora: 'linear-gradient(135deg,#faf6f0,#c07830)',
  void: 'linear-gradient(135deg,#0a0a0a,#00ffa0)',
};

/** Shared by the app and the standalone pages. */
const THEME_KEY = 'mbti-theme';

export const asMbtiTheme = (id: unknown): MbtiTheme | undefined =>
  MBTI_RESULT_THEMES.find((theme) => theme === id);

export const mbtiThemeForAppTheme = (appTheme: string): MbtiTheme =>
  appTheme === 'light' ? 'neris' : 'cosmos';

export const nextMbtiResultTheme = (theme: MbtiTheme): MbtiTheme =>
  MBTI_RESULT_THEMES[MBTI_RESULT_THEMES.indexOf(theme) + 1] ?? 'cosmos';

export const savedMbtiTheme = (): MbtiTheme | undefined => asMbtiTheme(readText(THEME_KEY));

export function persistMbtiResultTheme(theme: MbtiTheme): void {
  writeText(THEME_KEY, theme);
}
