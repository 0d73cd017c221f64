/*
 * Turns a loosely typed record into a Track, so that stored queues, server rows and pages end up
 * with one shape. The record is spread first and the checked fields are written over it; a field
 * that isn't listed, such as genre, passes through unchecked. The result can be put through again,
 * which normalizeQueue does with tracks that the song row converters have already normalised.
 */
import { isRecord, type JsonRecord } from '@/lib/values';
import { bffUrl } from '@/platform/urls';
import type { Track } from '@/player/model/track';
import {
  booleanOrNone,
  listOrEmpty,
  nonNegativeInteger,
  nonNegativeNumber,
  readTempo,
  textsOrNone,
  trimmedString,
  trueOrNone,
} from '@/player/model/values';
import { resolveAvatarUrl, resolveImageUrl } from '@/services/api/storageUrls';

/** How much playback skips at the end of a file with an AI notice, if the notice's length isn't stored. */
export const DEFAULT_AI_SKIP_TAIL_SECONDS = 5;

export type TrackLike = Partial<Record<keyof Track, unknown>> | JsonRecord;

const playableUrl = (value: unknown): string => {
  const url = typeof value === 'string' ? value : '';
  // A path such as '/api/x' goes through bffUrl, while other strings stay as they are. A missing
  // URL is '', which queueFromPlaylist reads as not having one.
  return url.startsWith('/api/') ? bffUrl(url) : url;
};

/** Converts any track-like record to the player's format. Unknown fields are kept. */
export function normalizeTrack(record: TrackLike): Track {
  const source = record as JsonRecord;
  // Checked before use, because the default skip below hangs on it: a mark of 'yes' becomes
  // undefined and brings no skip, while true without a usable length gives 5. A stored length of 0
  // stays 0, since ?? replaces only null and undefined.
  const aiFileMarked = booleanOrNone(source.aiFileMarked);
  return {
    ...(source as Partial<Track>),
    id: (source.id ?? '') as string,
    title: (source.title ?? '') as string,
    audioUrl: playableUrl(source.audioUrl),
    audioUrls: textsOrNone(source.audioUrls),
    audioUrlExpiresAt: trimmedString(source.audioUrlExpiresAt) ?? null,
    authorizationMode: trimmedString(source.authorizationMode),
    vaultItemId: trimmedString(source.vaultItemId),
    moods: listOrEmpty(source.moods),
    grooves: listOrEmpty(source.grooves),
    bpm: readTempo(source.bpm),
    scale: trimmedString(source.scale),
    timeSig: trimmedString(source.timeSig),
    isInstrumental: booleanOrNone(source.isInstrumental),
    styleSource: isRecord(source.styleSource) ? source.styleSource : undefined,
    lyrics: typeof source.lyrics === 'string' ? source.lyrics : '',
    description: trimmedString(source.description),
    prompt: trimmedString(source.prompt),
    promptPublic: trueOrNone(source.promptPublic),
    profileWorkId: trimmedString(source.profileWorkId),
    profileWorkResolved: trueOrNone(source.profileWorkResolved),
    shareable: booleanOrNone(source.shareable),
    commentsEnabled: booleanOrNone(source.commentsEnabled),
    ownerId: trimmedString(source.ownerId),
    introEditCount: nonNegativeInteger(source.introEditCount),
    coverImage: resolveImageUrl(source.coverImage),
    coverThumbnail: source.coverThumbnail === null ? null : resolveImageUrl(source.coverThumbnail),
    authorName: trimmedString(source.authorName),
    authorAvatarUrl: resolveAvatarUrl(trimmedString(source.authorAvatarUrl)) ?? null,
    aiFileMarked,
    aiSkipTailSeconds:
      nonNegativeNumber(source.aiSkipTailSeconds) ??
      (aiFileMarked ? DEFAULT_AI_SKIP_TAIL_SECONDS : undefined),
  };
}
