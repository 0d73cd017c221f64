/** The page on which a song's lyrics are timed. It knows only published songs. */
export const beatCatcherPath = (libraryId: string): string =>
  `/beat-catcher?song_id=${encodeURIComponent(libraryId)}`;
