import { asRecord, asText, type JsonRecord, trimmedText } from '../../lib/values';
import {
  murekaSongIdOf,
  pickExistingLyrics,
  pickTimedLyrics,
  type TimedLyricLine,
  timedLyricsFromMetadata,
} from '../../services/songLyrics';

/** The sound that a tool works on: a file that the user brought, or a song of the own library. */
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

/** The first of the fields that is set, in the song or in the one that it was made from. */
function fieldOf(metadata: JsonRecord, ...names: string[]): unknown {
  for (const song of [metadata, asRecord(metadata.source_song)]) {
    const found = names
      .map((name) => song[name])
      .find((value) => value !== undefined && value !== null && value !== '');
    if (found !== undefined) return found;
  }
  return undefined;
}

export const coverOf = (metadata: JsonRecord): string | null =>
  trimmedText(fieldOf(metadata, 'cover_image', 'cover_url', 'image_url'));

export const styleOf = (metadata: JsonRecord) => ({
  genre: fieldOf(metadata, 'genre', 'style'),
  moods: fieldOf(metadata, 'moods', 'mood'),
  grooves: fieldOf(metadata, 'grooves', 'groove'),
  bpm: fieldOf(metadata, 'bpm'),
  scale: fieldOf(metadata, 'scale'),
  timeSig: fieldOf(metadata, 'time_sig', 'timeSig'),
  durationMs:
    metadata.duration_ms ??
    metadata.audio_duration_ms ??
    metadata.duration ??
    asRecord(metadata.source_song).duration_ms,
});
