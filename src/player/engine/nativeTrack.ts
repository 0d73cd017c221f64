/*
 * Copies a player track into the shape that the native plugin takes, filling in the tail skip and
 * the artwork, and reduces two flags of the native state to a single loading flag.
 */
import type { NativePlayerState, NativeTrack } from '@/platform/plugins/musicPlayer';
import { DEFAULT_AI_SKIP_TAIL_SECONDS } from '@/services/music/tracks/normalizeTrack';
import type { Track } from '../model/track';
import { nonNegativeNumber } from '../model/values';

export function toNativeTrack(track: Track): NativeTrack {
  const aiFileMarked = track.aiFileMarked === true;
  // `||` also passes over an empty thumbnail. The cover becomes the fallback only when it differs
  // from the URL chosen here.
  const artworkUrl = track.coverThumbnail || track.coverImage;
  return {
    id: track.id,
    vaultItemId: track.vaultItemId,
    libraryId: track.libraryId,
    title: track.title,
    audioUrl: track.audioUrl,
    durationMs: track.durationMs,
    aiFileMarked,
    aiSkipTailSeconds:
      nonNegativeNumber(track.aiSkipTailSeconds) ?? (aiFileMarked ? DEFAULT_AI_SKIP_TAIL_SECONDS : 0),
    artist: track.authorName,
    artworkUrl,
    artworkFallbackUrl: track.coverImage !== artworkUrl ? track.coverImage : undefined,
  };
}

export const isNativeLoading = ({
  loading,
  playing,
}: Pick<NativePlayerState, 'loading' | 'playing'>): boolean => loading && !playing;
