import { trimmedString } from './values';

export interface TrackIds {
  id?: unknown;
  libraryId?: unknown;
  vaultItemId?: unknown;
}

export const trackIds = ({ id, libraryId, vaultItemId }: TrackIds): string[] =>
  [id, libraryId, vaultItemId].map(trimmedString).filter((text) => text !== undefined);

/** A song can reach the player both as a vault item and as a published song, so one shared id is enough. */
export function isSameTrack(one: TrackIds | null | undefined, other: TrackIds | null | undefined): boolean {
  if (!one || !other) return false;
  const known = trackIds(other);
  return trackIds(one).some((id) => known.includes(id));
}

/**
 * The index of the song with this id. If the id is unknown: `fallbackIndex` where that index exists, else -1.
 */
export function findTrackIndex(tracks: readonly TrackIds[], id: unknown, fallbackIndex = -1): number {
  const wanted = trimmedString(id);
  const found = wanted === undefined ? -1 : tracks.findIndex((track) => trackIds(track).includes(wanted));
  if (found >= 0) return found;
  return fallbackIndex >= 0 && fallbackIndex < tracks.length ? fallbackIndex : -1;
}

/** Whether the server knows the song, so that it can give a fresh URL. */
export const hasLibraryIdentity = (track: TrackIds): boolean =>
  Boolean(trimmedString(track.libraryId) ?? trimmedString(track.vaultItemId));
