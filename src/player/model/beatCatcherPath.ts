import type { Track } from './track';

/** Where a song's lyrics are timed. The page knows published songs, by their library ids. */
export const beatCatcherPath = ({ id, libraryId }: Pick<Track, 'id' | 'libraryId'>): string =>
  `/beat-catcher?song_id=${encodeURIComponent(libraryId || id)}`;
