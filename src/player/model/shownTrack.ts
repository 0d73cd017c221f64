import { isSameTrack } from './identity';
import type { Track } from './track';

const FALLBACK_FIELDS = [
  'durationMs',
  'genre',
  'moods',
  'grooves',
  'bpm',
  'scale',
  'timeSig',
  'isInstrumental',
  'styleSource',
  'lyrics',
  'description',
  'prompt',
  'promptPublic',
  'profileWorkId',
  'shareable',
  'commentsEnabled',
  'profileWorkResolved',
  'ownerId',
  'introEditCount',
  'coverImage',
  'authorName',
  'authorAvatarUrl',
  'aiKind',
] as const satisfies (keyof Track)[];

function isMissing(value: unknown): boolean {
  if (typeof value === 'string') return value.trim() === '';
  return Array.isArray(value) ? value.length === 0 : value === undefined || value === null;
}

/**
 * The song that the player shows: the loaded track, with missing fields filled from its queue entry. Before
 * anything was started, the queue's current song.
 */
export function shownTrack(loaded: Track | null, queued: Track | undefined): Track | null {
  if (!loaded) return queued ?? null;
  if (!queued || !isSameTrack(loaded, queued)) return loaded;
  const missing = FALLBACK_FIELDS.filter((field) => isMissing(loaded[field]));
  return {
    ...loaded,
    ...Object.fromEntries(missing.map((field) => [field, queued[field]])),
    // Null means that the song is known to have no thumbnail.
    coverThumbnail: loaded.coverThumbnail === undefined ? queued.coverThumbnail : loaded.coverThumbnail,
  };
}

/** Only library songs have a comment thread, and only with comments switched on. */
export const commentThreadKey = (track: Track | null): string | null =>
  (track?.commentsEnabled === true && track.libraryId) || null;

/** True until the song's details have arrived, a moment after it has started. */
export const isThreadPending = (track: Track | null): boolean =>
  Boolean(track?.libraryId) && track?.commentsEnabled === undefined;

export const isShareable = (track: Track | null): boolean =>
  Boolean(track?.profileWorkId) && track?.shareable === true;

/** Truncates instead of rounding up: 1999 is "1.9K" and 12345 is "12K". */
export function formatCompactCount(count: number): string {
  const whole = Math.max(0, Math.trunc(count));
  if (whole < 1000) return String(whole);
  return `${whole < 10_000 ? Math.trunc(whole / 100) / 10 : Math.trunc(whole / 1000)}K`;
}
