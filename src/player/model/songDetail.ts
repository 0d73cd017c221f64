import type { JsonRecord } from '@/lib/values';
import { publishedIdOf } from './beatCatcherPath';
import type { Track } from './track';

/** The data of a song for the song sheet. */
export interface SongDetail {
  /** The vault item's id for the user's own songs, the library id for library songs. */
  id: string;
  libraryId?: string;
  title: string;
  audioUrl: string;
  durationMs: number;
  /** Stored in the vault permanently: false for temporary results and for library songs. */
  isSaved: boolean;
  /** Saved from the public library. The owner's actions are never offered for such a song. */
  autoSavedFromLibrary?: boolean;
  publishDisabled?: boolean;
  /** Only for the caller's own use: the sheet takes these two as properties. */
  published?: boolean;
  coverImage?: string | null;
  /** Several genres are joined by " / ". */
  genre?: string;
  moods?: string[];
  grooves?: string[];
  bpm?: number | string;
  scale?: string;
  timeSig?: string;
  duration?: string | number;
  instruments?: string[];
  instDesc?: string;
  vocalType?: string;
  vocalTone?: string;
  vocalLang?: string;
  isInstrumental?: boolean;
  /** Overrides the fields above when the style is copied. */
  styleSource?: JsonRecord;
  lyrics?: string | null;
  authorName?: string;
  authorAvatarUrl?: string | null;
  aiKind?: string;
}

/** The detail of a library song. For the user's own, override `isSaved` and `autoSavedFromLibrary`. */
export const songDetailFromTrack = (track: Track): SongDetail => ({
  id: track.id,
  libraryId: publishedIdOf(track),
  title: track.title,
  audioUrl: track.audioUrl,
  durationMs: track.durationMs ?? 0,
  isSaved: false,
  autoSavedFromLibrary: true,
  genre: track.genre,
  moods: track.moods,
  grooves: track.grooves,
  bpm: track.bpm,
  scale: track.scale,
  timeSig: track.timeSig,
  isInstrumental: track.isInstrumental,
  styleSource: track.styleSource,
  lyrics: track.lyrics || null,
  authorName: track.authorName,
  authorAvatarUrl: track.authorAvatarUrl,
  aiKind: track.aiKind,
});
