import type { Queries } from '../contract';
import { seededRandom } from '../media/random';
import { lyrics as sampleLyrics } from '../seed/lyrics';
import { findSongs, librarySongId } from './librarySongs';
import { parseLrc, plainLyrics, spreadLines, sungLines, type TimedLine, withHeadings } from './lyricTiming';
import type { VaultSong } from './vaultSongs';

const LINE_MS = 6000;

/** For a song without known lyrics: a sample text, repeated to fill the song's length. */
function sampleLines(seed: string, durationMs: number): string[] {
  const texts = Object.values(sampleLyrics);
  const lines = sungLines(texts[Math.floor(seededRandom(seed)() * texts.length)]!);
  return Array.from({ length: Math.ceil(durationMs / LINE_MS) }, (_, index) => lines[index % lines.length]!);
}

/** Simulates speech recognition in a song without known lyrics. */
export const recognizedLines = (seed: string, durationMs: number, url: string): TimedLine[] =>
  spreadLines(sampleLines(seed, durationMs), durationMs, url);

/** Lines at their known times, or else spread over the song. */
export function writtenLines(metadata: VaultSong['metadata'], durationMs: number): TimedLine[] {
  const { lyrics_recognized_lrc, audio_url, temp_url } = metadata;
  const lyrics = String(metadata.lyrics ?? '');
  const timed = parseLrc(String(lyrics_recognized_lrc || lyrics), durationMs);
  const lines =
    timed.length > 0 ? timed : spreadLines(sungLines(lyrics), durationMs, String(audio_url || temp_url));
  return withHeadings(lines, lyrics);
}

/**
 * The lyrics of a song that is made from another one, as fields of its metadata. A `part` has only its own
 * lines, and their old times no longer fit.
 */
export function inheritedLyrics(metadata: VaultSong['metadata'], part?: { startMs: number; endMs: number }) {
  const { is_instrumental, lyrics, lyrics_recognized_lrc, duration_ms } = metadata;
  const lines = part ? writtenLines(metadata, Number(duration_ms) || part.endMs) : [];
  if (!part || lines.length === 0) return { is_instrumental, lyrics, lyrics_recognized_lrc };
  const sung = lines.filter(({ start, end }) => {
    const middle = (start + end) / 2;
    return middle > part.startMs && middle < part.endMs;
  });
  return { is_instrumental: sung.length === 0, lyrics: plainLyrics(sung) };
}

/**
 * The timed lyrics of the song at a URL, from the user's vault or the library; none for an instrumental. What is
 * recognized in any other song depends on its `hash`.
 */
export async function lyricsAt(
  rows: Queries,
  profileId: string,
  url: string,
  durationMs: number,
  hash = url,
): Promise<TimedLine[]> {
  const libraryId = librarySongId(url);
  const [published] = libraryId
    ? await findSongs(rows, profileId, 'where song.id::text = $2', [libraryId])
    : [];
  const own = await rows.one<VaultSong>(
    `select * from music_vault_items
      where user_id = $1 and $2 in (metadata ->> 'audio_url', metadata ->> 'temp_url') limit 1`,
    [profileId, url],
  );
  const metadata = published ?? own?.metadata ?? {};
  if (metadata.is_instrumental === true) return [];
  const written = writtenLines(metadata, durationMs);
  return written.length > 0
    ? written
    : recognizedLines(hash, durationMs, String(published?.audio_url ?? url));
}
