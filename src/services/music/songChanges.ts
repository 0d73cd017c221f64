import { invalidateMusicLibraryCache } from './musicLibraryCache';

/** What has changed about a song, which several screens and the player show at once. */
export interface SongChange {
  /** The id of the vault item. */
  id: string;
  title?: string;
  coverImage?: string;
  /** The id in the public library, if the song is published. */
  libraryId?: string;
  /** The song no longer exists. */
  isDeleted?: true;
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

let requestCount = 0;
const answered = new Map<string, number>();

/**
 * Call it when a change is sent, and the returned function when it has succeeded: that announces the change, unless a
 * newer one with the same key was announced before.
 */
export function songChangeRequest(key: string): (change: SongChange) => void {
  requestCount += 1;
  const number = requestCount;
  return (change) => {
    if ((answered.get(key) ?? 0) > number) return;
    answered.set(key, number);
    announceSongChange(change);
  };
}
