import type { JsonRecord } from '@/lib/values';

/** One playable song. Every entry point runs `normalizeTrack`, so that the player only handles one format. */
export interface Track {
  /** The vault item's id for a song of the vault, the library id for a published one. */
  id: string;
  libraryId?: string;
  vaultItemId?: string;
  title: string;
  /** Empty until the server has returned a URL. */
  audioUrl: string;
  audioUrls?: string[];
  /** Seconds or milliseconds since the epoch, or a date; null when unknown. */
  audioUrlExpiresAt?: string | null;
  authorizationMode?: string;
  durationMs?: number;
  genre?: string;
  moods: string[];
  grooves: string[];
  bpm?: string | number;
  scale?: string;
  timeSig?: string;
  isInstrumental?: boolean;
  /** The song's style, in the form that a creation form can load. */
  styleSource?: JsonRecord;
  lyrics: string;
  description?: string;
  prompt?: string;
  promptPublic?: true;
  profileWorkId?: string;
  shareable?: boolean;
  commentsEnabled?: boolean;
  /** True once the fields of the published work have been looked up. */
  profileWorkResolved?: true;
  ownerId?: string;
  introEditCount?: number;
  coverImage?: string;
  /** Null means that there is none; undefined means that it isn't known yet. */
  coverThumbnail?: string | null;
  authorName?: string;
  authorAvatarUrl?: string | null;
  status?: 'saved' | 'pending';
  aiKind?: string;
  aiFileMarked?: boolean;
  aiSkipTailSeconds?: number;
}

export type QueueKind = 'trial' | 'liked' | 'hot' | 'favorite';

/** One list that the player can play. Own playlists and queues stored on the server have no `kind`. */
export interface PlayerQueue {
  id: string;
  name: string;
  kind?: QueueKind;
  tracks: Track[];
}
