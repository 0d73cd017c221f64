const themeOrder = ['dark', 'celestial', 'light'] as const;
export type ChartTheme = (typeof themeOrder)[number];

export const themeLabels: Record<ChartTheme, string> = { dark: '墨', celestial: '星', light: '明' };

const BAZI_FRAME_THEMES: Record<string, ChartTheme> = { aurora: 'celestial', dark: 'dark', light: 'light' };

export const chartThemeFor = (appTheme: string): ChartTheme => BAZI_FRAME_THEMES[appTheme] ?? 'dark';

export const isChartTheme = (value: unknown): value is ChartTheme =>
  themeOrder.some((theme) => theme === value);

export const nextChartTheme = (theme: ChartTheme): ChartTheme =>
  themeOrder[(themeOrder.indexOf(theme) + 1) % themeOrder.length]!;
