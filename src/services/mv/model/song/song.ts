/*
 * Reads a stored song into a fixed shape and picks audio and cover addresses out of vault
 * metadata. A song without a title or an audio address becomes null, so callers that get a song
 * can rely on both.
 */
import { asRecord, firstNonBlank } from '@/lib/values';
import { oneOf, recordList, toTrimmedString } from '../fields';
import { anyCase, recordOf, textOr } from '../schema';

export const MAX_SONG_TITLE_LENGTH = 300;

const readSong = recordOf({
  id: textOr(() => `cached-${Date.now()}`),
  title: toTrimmedString,
  sourceLabelKey: anyCase(oneOf(['source_local_upload'], 'source_music_vault')),
  audioUrl: (value, _index, song) => toTrimmedString(value) || toTrimmedString(song.audio_url),
  metadata: asRecord,
});

export type MvSong = ReturnType<typeof readSong>;

export function normalizeMvSong(value: unknown): MvSong | null {
  const song = readSong(value);
  return song.title && song.audioUrl ? song : null;
}

/** Empty for an uploaded file, whose id is unknown to the server. */
export const vaultItemIdOf = (song: MvSong): string =>
  song.sourceLabelKey === 'source_music_vault' ? song.id : '';

/**
 * The order of the arguments is the order of preference, and blank strings are passed over. Stems
 * come last, so one of them is used just when the item and its source song offer no address.
 */
export function musicItemAudioUrl(metadata: unknown): string {
  const item = asRecord(metadata);
  return firstNonBlank(
    item.audio_url,
    asRecord(item.source_song).audio_url,
    item.origin_source_url,
    item.temp_url,
    ...recordList(item.stems).map((stem) => stem.audio_url),
  );
}

export function musicItemCoverUrl(metadata: unknown): string {
  const songs = [metadata, asRecord(metadata).source_song].map(asRecord);
  return firstNonBlank(...songs.flatMap((song) => [song.cover_image, song.cover_url, song.image_url]));
}
