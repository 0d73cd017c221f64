import { invalidateMusicLibraryCache } from './musicLibraryCache';

/** What has changed about a song, which several screens and the player show at once. */
export interface SongChange {
  /** Of the vault item. */
  id: string;
  title?: string;
  coverImage?: string;
  /** Once it is published. */
  libraryId?: string;
}

const listeners = new Set<(change: SongChange) => void>();

/** Returns a cleanup function. */
export function onSongChange(listener: (change: SongChange) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export function announceSongChange(change: SongChange): void {
  invalidateMusicLibraryCache();
  for (const listener of listeners) listener(change);
}
