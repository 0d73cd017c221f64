import { hasLibraryIdentity } from './identity';
import { hasLrcTimeTags } from './lyrics';
import type { Track } from './track';
import { positiveNumber, trimmedString } from './values';

/** A URL that expires within this time is renewed. */
const URL_EXPIRY_MARGIN_MS = 90_000;

const MILLISECONDS_FROM = 10_000_000_000;
const toMilliseconds = (moment: number): number => (moment < MILLISECONDS_FROM ? moment * 1000 : moment);

/** Milliseconds since the epoch, from seconds, milliseconds or a date; undefined when it can't be parsed. */
export function parsePlaybackExpiry(value: unknown): number | undefined {
  if (typeof value === 'number') return Number.isFinite(value) ? toMilliseconds(value) : undefined;
  const text = trimmedString(value);
  if (text === undefined) return undefined;
  const moment = positiveNumber(text);
  if (moment !== undefined) return toMilliseconds(moment);
  const date = Date.parse(text);
  return Number.isNaN(date) ? undefined : date;
}

/** Whether the server must be asked for the song's URL before it can play to its end. */
export function needsPlaybackResolve(track: Track, force = false): boolean {
  if (force || !track.audioUrl) return true;
  if (!hasLibraryIdentity(track)) return false;
  if (track.aiFileMarked === undefined || track.aiSkipTailSeconds === undefined) return true;
  const expiry = parsePlaybackExpiry(track.audioUrlExpiresAt);
  return expiry === undefined || expiry - Date.now() <= URL_EXPIRY_MARGIN_MS;
}

/** Whether what the player shows of the song is still incomplete. */
export const needsTrackDetails = (track: Track): boolean =>
  !hasLrcTimeTags(track.lyrics) ||
  !track.coverImage ||
  track.coverThumbnail === undefined ||
  !track.authorName ||
  track.commentsEnabled === undefined ||
  track.profileWorkResolved !== true ||
  (Boolean(track.libraryId) && !track.aiKind);
