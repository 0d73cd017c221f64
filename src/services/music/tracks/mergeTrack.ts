/*
 * Combines a track with a later answer about the same song, either a server row with its own field
 * names or a partial Track. Both merge functions build a new object and pass it through
 * normalizeTrack. Broadly, URLs, ids and covers take the incoming value if there is one, while
 * musical details and the author only fill gaps. tracksDiffer then compares the result with the
 * current track, and distinguishes in the same way between replaced and filled fields.
 */
import type { JsonRecord } from '@/lib/values';
import { shouldReplaceLyrics } from '@/player/model/lyrics';
import type { Track } from '@/player/model/track';
import {
  booleanOrNone,
  nonNegativeInteger,
  nonNegativeNumber,
  positiveNumber,
  readTempo,
  textsOrNone,
  trimmedString,
} from '@/player/model/values';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { DEFAULT_AI_SKIP_TAIL_SECONDS, normalizeTrack } from './normalizeTrack';
import { styleSourceOfRow, tellsStyle } from './styleSource';

/**
 * The server returns a track's data in several answers: first a URL, later a cover and an author. These
 * functions merge such an answer into a track that may be playing. Each field has its own rule for which
 * value wins.
 */

type AudioFields = Pick<Track, 'audioUrl' | 'audioUrls' | 'audioUrlExpiresAt' | 'authorizationMode'>;

const audioFields = ({ audioUrl, audioUrls, audioUrlExpiresAt, authorizationMode }: Track): AudioFields => ({
  audioUrl,
  audioUrls,
  audioUrlExpiresAt,
  authorizationMode,
});

/** The track's own list, or the other one if that is empty. */
const filledList = (own: string[], other: unknown): string[] =>
  own.length > 0 || !Array.isArray(other) ? own : other;

/**
 * A usable incoming number wins, then the track's own. The default applies only if neither exists
 * and this very answer marks the file. Because of ??, an own value of 0 counts and isn't raised to
 * the default.
 */
const skipSeconds = (incoming: unknown, own: number | undefined, incomingMarked: unknown) =>
  nonNegativeNumber(incoming) ?? own ?? (incomingMarked === true ? DEFAULT_AI_SKIP_TAIL_SECONDS : undefined);

function rowAudio(track: Track, row: JsonRecord): AudioFields {
  const rowId = trimmedString(row.id);
  const rowVaultId = trimmedString(row.vault_item_id);
  // The track's id may equal either of the row's ids, so both are compared with it. The checks for
  // undefined are needed because a row and a track that both lack an id would otherwise match.
  const isOfTrack =
    (rowId !== undefined && (rowId === track.libraryId || rowId === track.id)) ||
    (rowVaultId !== undefined && (rowVaultId === track.vaultItemId || rowVaultId === track.id));
  // A row that matches none of the track's ids supplies its URL only if the track has none. For a
  // track with libraryId 'b', a row with id 'b' replaces the URL, but one with id 'c' leaves an
  // existing URL alone.
  const url = trimmedString(row.audio_url);
  const others = textsOrNone(row.audio_urls);
  return {
    audioUrl: url && (isOfTrack || !track.audioUrl) ? url : track.audioUrl,
    audioUrls: others?.length ? others : track.audioUrls,
    audioUrlExpiresAt:
      ((row.audio_url_expires_at ?? row.audioUrlExpiresAt) as string | undefined) ?? track.audioUrlExpiresAt,
    authorizationMode:
      trimmedString(row.authorization_mode ?? row.authorizationMode) ?? track.authorizationMode,
  };
}

/** Merges a song row of the server into a track. Without `takeAudio` the track's URLs stay unchanged. */
export function mergeTrackWithLibraryRow(track: Track, row: JsonRecord, takeAudio = true): Track {
  // Only a resolved row decides about sharing, and then anything but true means false. Other rows
  // leave the track's value as it is, so they can't withdraw it.
  const workResolved = row.profile_work_resolved === true;
  // From durationMs to aiKind the track's value wins, and the row fills gaps: with || an empty
  // genre or a duration of 0 is a gap, with ?? only null or undefined. In the fields above, the
  // row mostly wins, but a plain description only fills a gap. A thumbnail key that is present
  // without a usable URL clears the thumbnail, whereas a missing key keeps it. promptPublic and
  // profileWorkResolved stay true once they are true.
  return normalizeTrack({
    ...track,
    ...(takeAudio ? rowAudio(track, row) : audioFields(track)),
    libraryId: trimmedString(row.id) ?? track.libraryId,
    vaultItemId: trimmedString(row.vault_item_id) ?? track.vaultItemId,

    coverImage: trimmedString(row.cover_image_url) ?? track.coverImage,
    coverThumbnail:
      'cover_thumbnail_url' in row
        ? (resolveImageUrl(row.cover_thumbnail_url) ?? null)
        : track.coverThumbnail,
    description:
      trimmedString(row.profile_work_description) ?? track.description ?? trimmedString(row.description),
    prompt: trimmedString(row.profile_work_prompt) ?? track.prompt,
    promptPublic: row.profile_work_prompt_public === true || track.promptPublic,
    profileWorkId: trimmedString(row.profile_work_id) ?? track.profileWorkId,
    profileWorkResolved: workResolved || track.profileWorkResolved,
    shareable: workResolved ? row.profile_work_shareable === true : track.shareable,
    ownerId: trimmedString(row.profile_work_owner_id) ?? track.ownerId,
    introEditCount: nonNegativeInteger(row.profile_work_intro_edit_count) ?? track.introEditCount,
    commentsEnabled: booleanOrNone(row.comments_enabled) ?? track.commentsEnabled,
    aiFileMarked: booleanOrNone(row.ai_file_marked) ?? track.aiFileMarked,
    aiSkipTailSeconds: skipSeconds(row.ai_skip_tail_seconds, track.aiSkipTailSeconds, row.ai_file_marked),

    durationMs: track.durationMs || positiveNumber(row.duration_ms),
    genre: track.genre || trimmedString(row.genre),
    moods: filledList(track.moods, row.moods),
    grooves: filledList(track.grooves, row.grooves),
    bpm: track.bpm ?? readTempo(row.bpm),
    scale: track.scale ?? trimmedString(row.scale),
    timeSig: track.timeSig ?? trimmedString(row.time_sig),
    isInstrumental: track.isInstrumental ?? row.is_instrumental === true,
    styleSource: track.styleSource ?? (tellsStyle(row) ? styleSourceOfRow(row) : undefined),
    authorName: track.authorName ?? trimmedString(row.publisher_name),
    authorAvatarUrl: track.authorAvatarUrl ?? trimmedString(row.publisher_avatar),
    aiKind: track.aiKind || trimmedString(row.ai_content_kind),

    lyrics: shouldReplaceLyrics(track.lyrics, row.lyrics) ? row.lyrics : track.lyrics,
  });
}

/** Merges a partial track into a track. Without `takeAudio` the track's URLs stay unchanged. */
export function mergeTracks(track: Track, patch: Partial<Track>, takeAudio = true): Track {
  // Here prompt, profileWorkId, ownerId and introEditCount only fill gaps, whereas a server row
  // overrides them. An empty audioUrl, id or coverImage in the patch is ignored because of ||, but
  // false for shareable or commentsEnabled counts because of ??. A coverThumbnail of null clears
  // the thumbnail; undefined keeps it.
  return normalizeTrack({
    ...track,
    ...(takeAudio && {
      audioUrl: patch.audioUrl || track.audioUrl,
      audioUrls: patch.audioUrls ?? track.audioUrls,
      audioUrlExpiresAt: patch.audioUrlExpiresAt ?? track.audioUrlExpiresAt,
      authorizationMode: patch.authorizationMode ?? track.authorizationMode,
    }),
    title: trimmedString(patch.title) ?? track.title,
    libraryId: patch.libraryId || track.libraryId,
    vaultItemId: patch.vaultItemId || track.vaultItemId,
    coverImage: patch.coverImage || track.coverImage,
    coverThumbnail: patch.coverThumbnail === undefined ? track.coverThumbnail : patch.coverThumbnail,
    lyrics: shouldReplaceLyrics(track.lyrics, patch.lyrics) ? patch.lyrics : track.lyrics,

    shareable: patch.shareable ?? track.shareable,
    commentsEnabled: patch.commentsEnabled ?? track.commentsEnabled,
    profileWorkResolved: patch.profileWorkResolved || track.profileWorkResolved,
    aiFileMarked: patch.aiFileMarked ?? track.aiFileMarked,
    aiSkipTailSeconds: skipSeconds(patch.aiSkipTailSeconds, track.aiSkipTailSeconds, patch.aiFileMarked),

    durationMs: track.durationMs || patch.durationMs,
    genre: track.genre || patch.genre,
    moods: filledList(track.moods, patch.moods),
    grooves: filledList(track.grooves, patch.grooves),
    bpm: track.bpm ?? patch.bpm,
    scale: track.scale ?? patch.scale,
    timeSig: track.timeSig ?? patch.timeSig,
    isInstrumental: track.isInstrumental ?? patch.isInstrumental,
    styleSource: track.styleSource ?? patch.styleSource,
    description: track.description ?? patch.description,
    prompt: track.prompt ?? patch.prompt,
    promptPublic: track.promptPublic ?? patch.promptPublic,
    profileWorkId: track.profileWorkId ?? patch.profileWorkId,
    ownerId: track.ownerId ?? patch.ownerId,
    introEditCount: track.introEditCount ?? patch.introEditCount,
    authorName: track.authorName ?? patch.authorName,
    authorAvatarUrl: track.authorAvatarUrl ?? patch.authorAvatarUrl,
    aiKind: track.aiKind || patch.aiKind,
  });
}

/**
 * Any strict difference in these fields counts, including a value that was cleared, such as a
 * coverThumbnail that became null.
 */
const REPLACED: readonly (keyof Track)[] = [
  'title',
  'audioUrl',
  'audioUrlExpiresAt',
  'authorizationMode',
  'vaultItemId',
  'lyrics',
  'coverImage',
  'coverThumbnail',
  'libraryId',
  'profileWorkId',
  'shareable',
  'commentsEnabled',
  'profileWorkResolved',
  'ownerId',
  'introEditCount',
  'aiFileMarked',
  'aiSkipTailSeconds',
];
/**
 * In these fields only a filled gap counts: a durationMs that goes from 0 to 180000 is a change,
 * one from 180000 to 181000 isn't. Moods and grooves are compared by length instead, because an
 * empty array is truthy and would never look like a gap.
 */
const FILLED: readonly (keyof Track)[] = [
  'durationMs',
  'genre',
  'bpm',
  'scale',
  'timeSig',
  'description',
  'prompt',
  'authorName',
  'authorAvatarUrl',
  'aiKind',
];

/** Whether the merged track has changes. If not, keep the current object, to avoid rendering it again. */
export const tracksDiffer = (current: Track, candidate: Track): boolean =>
  REPLACED.some((field) => current[field] !== candidate[field]) ||
  FILLED.some((field) => !current[field] && Boolean(candidate[field])) ||
  (current.moods.length === 0 && candidate.moods.length > 0) ||
  (current.grooves.length === 0 && candidate.grooves.length > 0);
