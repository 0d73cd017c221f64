const GLYPHS: Record<string, string> = { aurora: '✦', dark: '☽', platinum: '☽' };

const RAYS =
  'M8 1.2v1.6M8 13.2v1.6M1.2 8h1.6M13.2 8h1.6M3.2 3.2l1.1 1.1M11.7 11.7l1.1 1.1M3.2 12.8l1.1-1.1M11.7 4.3l1.1-1.1';

/** The icon of a theme; some pages call the dark one "platinum". */
export function ThemeGlyph({ theme }: { theme: string }) {
  if (theme !== 'light') {
    return (
      <span className="theme-glyph" aria-hidden="true">
        {GLYPHS[theme] ?? '✦'}
      </span>
    );
  }
  return (
    <svg
      className="theme-glyph theme-glyph-sun"
      width="14"
      height="14"
      viewBox="0 0 16 16"
      fill="none"
      stroke="currentColor"
      strokeWidth="1.5"
      strokeLinecap="round"
      aria-hidden="true"
    >
      <circle cx="8" cy="8" r="2.6" />
      <path d={RAYS} />
    </svg>
  );
}
