import type { Track } from './track';

/** Undefined for an unpublished song. Once its URL has been renewed, its own id stands in for the library's. */
export const publishedIdOf = ({ libraryId, vaultItemId }: Track): string | undefined =>
  libraryId === vaultItemId ? undefined : libraryId;

/** The page on which a song's lyrics are timed. It knows only published songs. */
export const beatCatcherPath = (libraryId: string): string =>
  `/beat-catcher?song_id=${encodeURIComponent(libraryId)}`;
