import { asRecord, asText, type JsonRecord, trimmedText } from '@/lib/values';
import {
  murekaSongIdOf,
  pickExistingLyrics,
  pickTimedLyrics,
  type TimedLyricLine,
  timedLyricsFromMetadata,
} from '@/services/music/songLyrics';

/** The audio that a tool works on: an uploaded file, or a song from the user's library. */
export interface AudioSource {
  url: string;
  title: string;
  vaultItemId: string;
  murekaSongId: string;
  lyrics?: string;
  existingLyrics?: string;
  timedLyrics?: TimedLyricLine[];
}

export interface LibrarySong {
  id: string;
  title: string;
  metadata: JsonRecord;
}

export function librarySong(item: unknown): LibrarySong {
  const record = asRecord(item);
  return { id: String(record.id ?? ''), title: asText(record.title), metadata: asRecord(record.metadata) };
}

export const uploadedSource = (audioUrl: unknown, fileName: string, untitled: string): AudioSource => ({
  url: String(audioUrl ?? ''),
  title: fileName.replace(/\.[^.]*$/, '') || untitled,
  vaultItemId: '',
  murekaSongId: '',
});

export const songSource = ({ id, title, metadata }: LibrarySong, untitled: string): AudioSource => ({
  url: asText(metadata.audio_url),
  title: title || untitled,
  vaultItemId: id,
  murekaSongId: murekaSongIdOf(metadata),
  lyrics: pickTimedLyrics(metadata),
  existingLyrics: pickExistingLyrics(metadata),
  timedLyrics: timedLyricsFromMetadata(metadata),
});

/** The values of these fields in the song itself, then in the song that it was made from. */
const valuesOf = (metadata: JsonRecord, names: string[]): unknown[] =>
  [metadata, asRecord(metadata.source_song)].flatMap((song) => names.map((name) => song[name]));

export const coverOf = (metadata: JsonRecord): string | null =>
  valuesOf(metadata, ['cover_image', 'cover_url', 'image_url']).map(trimmedText).find(Boolean) ?? null;

const firstSet = (metadata: JsonRecord, ...names: string[]): unknown =>
  valuesOf(metadata, names).find((value) => value !== undefined && value !== null && value !== '');

export const styleOf = (metadata: JsonRecord) => ({
  genre: firstSet(metadata, 'genre', 'style'),
  moods: firstSet(metadata, 'moods', 'mood'),
  grooves: firstSet(metadata, 'grooves', 'groove'),
  bpm: firstSet(metadata, 'bpm'),
  scale: firstSet(metadata, 'scale'),
  timeSig: firstSet(metadata, 'time_sig', 'timeSig'),
  durationMs: firstSet(metadata, 'duration_ms', 'audio_duration_ms', 'duration'),
});
