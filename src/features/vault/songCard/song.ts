import type { Track } from '@/player/model/track';
import type { AiContentKind } from '@/services/media/model/aiProvenance';

/** The data of a song that the card shows and passes to the player. */
export interface VaultSong {
  /** The vault item's id. */
  id: string;
  title: string;
  /** Without it, the song can't be played or downloaded. */
  audioUrl?: string;
  durationMs?: number;
  isSaved?: boolean;
  published?: boolean;
  /** Somebody else's published song, which the vault only refers to. */
  isFromLibrary?: boolean;
  /** Several genres are joined by slashes. */
  genre?: string;
  moods?: string[];
  grooves?: string[];
  scale?: string;
  timeSig?: string;
  bpm?: string | number;
  lyrics?: string;
  coverImage?: string | null;
  coverThumbnail?: string | null;
  libraryId?: string;
  authorName?: string;
  authorAvatarUrl?: string | null;
  aiKind?: AiContentKind;
  aiFileMarked?: boolean;
  aiSkipTailSeconds?: number;
}

/** The player only reads the AI fields when a song starts, so a change requires starting it again. */
export const needsRestart = ({ aiFileMarked, aiSkipTailSeconds }: VaultSong, track: Track): boolean =>
  (aiFileMarked !== undefined && aiFileMarked !== track.aiFileMarked) ||
  (aiSkipTailSeconds !== undefined && aiSkipTailSeconds !== track.aiSkipTailSeconds);

export const trackOfSong = (
  song: VaultSong,
  covers: Pick<Track, 'coverImage' | 'coverThumbnail'>,
): Track => ({
  id: song.id,
  vaultItemId: song.id,
  libraryId: song.libraryId,
  title: song.title,
  audioUrl: song.audioUrl ?? '',
  durationMs: song.durationMs,
  genre: song.genre,
  moods: song.moods ?? [],
  grooves: [],
  lyrics: song.lyrics ?? '',
  ...covers,
  status: song.isSaved ? 'saved' : 'pending',
  authorName: song.authorName,
  authorAvatarUrl: song.authorAvatarUrl,
  ...(song.aiKind && { aiKind: song.aiKind }),
  ...(song.aiFileMarked !== undefined && { aiFileMarked: song.aiFileMarked }),
  ...(song.aiSkipTailSeconds !== undefined && { aiSkipTailSeconds: song.aiSkipTailSeconds }),
});
