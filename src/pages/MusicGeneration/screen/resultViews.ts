/*
 * Gives music results their card ids and turns a result into the data that its card and sheet
 * display.
 */
import type { VaultSongCardProps } from '@/features/vault/VaultSongCard';
import type { SongDetail } from '@/player/model/songDetail';
import type { AccountProfile } from '@/state/auth';
import type { MusicResult } from '../run/result';

export const currentCardId = ({ vaultItemId, traceId }: MusicResult): string =>
  vaultItemId || `vm-result-${traceId || 'tmp'}`;

/**
 * The index keeps earlier results without any id apart, but such an id changes when the list
 * shifts.
 */
export const previousCardId = ({ vaultItemId, traceId }: MusicResult, index: number): string =>
  vaultItemId || `vm-prev-${traceId || index}`;

/** Converts a result for its card and its sheet. */
export function songOfResult(id: string, result: MusicResult, author: AccountProfile | null) {
  // The parameters are spread first so that the fields below win: the genre list ['pop', 'rock']
  // becomes "pop / rock".
  return {
    ...result.params,
    id,
    title: result.songTitle,
    audioUrl: result.audioUrl,
    durationMs: result.durationMs,
    isSaved: result.saved,
    autoSavedFromLibrary: false,
    genre: result.params.genre.join(' / '),
    lyrics: result.lyrics ?? undefined,
    coverImage: result.coverImage,
    libraryId: result.libraryId || undefined,
    published: result.published,
    authorName: author?.display_name || undefined,
    authorAvatarUrl: author?.avatar_url || null,
    aiKind: 'generated' as const,
    aiFileMarked: result.aiFileMarked,
    aiSkipTailSeconds: result.aiSkipTailSeconds,
  } satisfies SongDetail & VaultSongCardProps;
}
