/**
 * Defines the chart page's themes, with the colours that the canvas needs because it is painted by
 * script. Names from outside go through `asLifeTheme`, which falls back to "aurora" for unknown
 * ones.
 */
export const LIFE_THEMES = ['aurora', 'platinum', 'light'] as const;
export type LifeTheme = (typeof LIFE_THEMES)[number];

/** The app calls "platinum" "dark". */
export const asLifeTheme = (name: unknown): LifeTheme =>
  name === 'dark' ? 'platinum' : (LIFE_THEMES.find((theme) => theme === name) ?? 'aurora');

export const guideUrl = (theme: LifeTheme): string => `/life-simulator/guide.html?theme=${theme}`;

/**
 * Needs an entry for each name in `LIFE_THEMES`, since drawing looks it up unchecked. `fillEnd` is
 * fully transparent, so the area fades out towards the plot's bottom.
 */
export const CANVAS_THEMES = {
  aurora: {
    background: '#06101E',
    grid: '#12243A',
    label: '#3A5574',
    border: '#1B2E44',
    zeroLine: '#2A4A66',
    fillEnd: 'rgba(0,6,15,0)',
    markerFill: '#0B1929',
    markerLabel: 'rgba(91,200,250,.85)',
    shadowBlur: 16,
  },
  platinum: {
    background: '#0c0c0e',
    grid: '#18181a',
    label: '#48484e',
    border: '#28282c',
    zeroLine: '#48484e',
    fillEnd: 'rgba(0,0,0,0)',
    markerFill: '#0c0c0e',
    markerLabel: 'rgba(200,200,208,.85)',
    shadowBlur: 16,
  },
  light: {
    background: '#FAFBFE',
    grid: '#ECF0F6',
    label: '#9DAABD',
    border: '#D6DCE7',
    zeroLine: '#A0AEC0',
    fillEnd: 'rgba(255,255,255,0)',
    markerFill: '#fff',
    markerLabel: 'rgba(13,109,160,.8)',
    shadowBlur: 10,
  },
};
