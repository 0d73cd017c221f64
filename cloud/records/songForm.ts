/** The share of a song before its first line, and after its last one. */
export const MARGIN = 0.08;

export type SungSection = 'verse' | 'chorus' | 'bridge' | 'outro';

export const SECTION_LINES: Record<SungSection, number> = { verse: 4, chorus: 4, bridge: 2, outro: 1 };

/** The minimum song lengths for a second verse, a bridge and an outro. */
const SECOND_VERSE_SECONDS = 60;
const BRIDGE_SECONDS = 96;
const OUTRO_SECONDS = 200;

/** The sections of a song, which its lyrics and its tune share. */
export function songForm(seconds: number): SungSection[] {
  return [
    'verse',
    'chorus',
    ...(seconds >= SECOND_VERSE_SECONDS ? (['verse', 'chorus'] as const) : []),
    ...(seconds >= BRIDGE_SECONDS ? (['bridge', 'chorus'] as const) : []),
    ...(seconds >= OUTRO_SECONDS ? (['outro'] as const) : []),
  ];
}
