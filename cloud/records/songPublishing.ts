import { aiSkipTailSecondsFromMetadata } from '@/services/media/model/aiProvenance';
import type { Queries } from '../contract';
import { formatLrc } from './lyricTiming';
import { spendPoints } from './points';
import { writtenLines } from './songLyrics';
import { derivedFacts, ossKeyOf, type VaultSong, vaultAudio } from './vaultSongs';

export interface SongPublication {
  title: string;
  description: string;
  visibility: 'public' | 'private';
  promptPublic: boolean;
  /** A repeat of this request is answered with the published song. */
  requestId?: string | null;
}

const textOrNull = (value: unknown) => (typeof value === 'string' && value ? value : null);
const listOf = (value: unknown) => (Array.isArray(value) ? value.map(String) : []);
const wholeNumber = (value: unknown) => Math.round(Number(value)) || null;

/**
 * The song with time tags in its lyrics, charged as speech recognition. A song without lyrics costs nothing.
 */
export async function withTimedLyrics(rows: Queries, song: VaultSong, now: number): Promise<VaultSong> {
  const durationMs = wholeNumber(song.metadata.duration_ms);
  const lines = durationMs ? writtenLines(song.metadata, durationMs) : [];
  if (lines.length === 0) return song;
  await spendPoints(rows, song.user_id, 'music.lyrics.timestamp', 1, now);
  return { ...song, metadata: { ...song.metadata, lyrics: formatLrc(lines) } };
}

/** Copies a saved song into the library and shows it on its owner's page. */
export async function publishSong(
  rows: Queries,
  song: VaultSong,
  now: number,
  { title, description, visibility, promptPublic, requestId }: SongPublication,
): Promise<VaultSong> {
  const { metadata } = song;
  const audioUrl = vaultAudio(song);
  const { cover_image: coverUrl, genre, moods, ai_content_kind } = derivedFacts(song);
  const facts = {
    duration_ms: wholeNumber(metadata.duration_ms) ?? 0,
    genre,
    moods,
    grooves: listOf(metadata.grooves),
    bpm: wholeNumber(metadata.bpm),
    scale: textOrNull(metadata.scale),
    time_sig: textOrNull(metadata.time_sig),
    is_instrumental: metadata.is_instrumental === true,
    style_preset: metadata.style_preset ?? null,
    lyrics: textOrNull(metadata.lyrics),
    ai_content_kind: ai_content_kind ?? 'generated',
    ai_skip_tail_seconds: aiSkipTailSecondsFromMetadata(metadata),
  };
  const columns = Object.keys(facts).join(', ');
  const entry = await rows.one<{ id: string }>(
    `insert into music_library (publisher_id, title, description, audio_url, cover_image_url, published_at, ${columns})
      select $1, $2, $3, $4, $5, $6, ${columns} from jsonb_populate_record(null::music_library, $7::jsonb)
      returning id`,
    [song.user_id, title, description, audioUrl, coverUrl, new Date(now), JSON.stringify(facts)],
  );
  const libraryId = entry!.id;

  const workMetadata = {
    ...facts,
    library_id: libraryId,
    music_library_id: libraryId,
    prompt: metadata.prompt,
    prompt_public: promptPublic,
  };
  await rows.query(
    `insert into profile_works (owner_id, work_type, title, description, media_url, cover_url, visibility,
        source_table, source_id, source_vault_item_id, metadata, created_at)
      values ($1, 'music', $2, $3, $4, $5, $6, 'music_library', $7, $8, $9::jsonb, $10)`,
    [
      song.user_id,
      title,
      description,
      audioUrl,
      coverUrl,
      visibility,
      libraryId,
      song.id,
      JSON.stringify(workMetadata),
      new Date(now),
    ],
  );

  const marks = {
    asset_version: 'v1',
    work_description: description,
    work_prompt_public: promptPublic,
    publish_request_id: requestId,
  };
  const published = await rows.one<VaultSong>(
    `update music_vault_items set title = $2, library_id = $3, metadata = metadata || $4::jsonb
      where id = $1 returning *`,
    [song.id, title, libraryId, JSON.stringify(marks)],
  );
  return published!;
}

export const publicationReply = (song: VaultSong) => ({
  library_id: song.library_id,
  global_track_id: song.library_id,
  new_audio_url: vaultAudio(song),
  oss_key: ossKeyOf(song.id),
  description: song.metadata.work_description,
  prompt_public: song.metadata.work_prompt_public,
});

export async function changePublishedCover(
  rows: Queries,
  libraryId: string,
  coverUrl: string,
): Promise<void> {
  await rows.query('update music_library set cover_image_url = $2 where id = $1', [libraryId, coverUrl]);
  await rows.query(
    "update profile_works set cover_url = $2 where target_type = 'music_library' and target_id = $1",
    [libraryId, coverUrl],
  );
}
