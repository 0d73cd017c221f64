import type { Track } from './track';

/** The page on which a song's lyrics are timed. It finds published songs by their library ids. */
export const beatCatcherPath = ({ id, libraryId }: Pick<Track, 'id' | 'libraryId'>): string =>
  `/beat-catcher?song_id=${encodeURIComponent(libraryId || id)}`;
