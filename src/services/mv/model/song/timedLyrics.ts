/*
 * Finds the lyrics of a song among the many fields that may hold them. Section trees are flattened
 * into timed lines, sorted, freed of repeats and written as LRC, so that they can compete with
 * stored LRC texts. The first candidate with timestamps wins, and untimed text is used if there is
 * none.
 */
import { twoDigits } from '@/lib/numbers';
import { asRecord, isRecord, type JsonRecord } from '@/lib/values';
import { toNumber, toText } from '../fields';
import { hasTimedLyrics, normalizeLyricsText } from './lyrics';

interface TimedLine {
  startMs: number;
  text: string;
}

const CHILD_FIELDS = ['segments', 'sentences', 'items', 'children', 'rows'];

function timedLinesOf(node: unknown): TimedLine[] {
  if (Array.isArray(node)) return node.flatMap(timedLinesOf);
  if (!isRecord(node)) return [];
  // The node's own text is skipped here. A heading such as "Chorus" would otherwise be shown as a
  // sung line.
  if (Array.isArray(node.lines)) return timedLinesOf(node.lines);

  const start = toNumber(node.start ?? node.start_ms ?? node.startTime ?? node.start_time);
  const text = toText(node.text ?? node.lyric ?? node.lyrics)
    .replace(/\s+/g, ' ')
    .trim();
  // A node with a time and a text is a leaf, and its children aren't searched. A start of 0 is
  // valid.
  if (Number.isFinite(start) && start >= 0 && text) return [{ startMs: Math.round(start), text }];
  return CHILD_FIELDS.flatMap((field) => timedLinesOf(node[field]));
}

function lrcLine({ startMs, text }: TimedLine): string {
  // Rounding comes before the split, so that it can carry over: 59,996 ms become 6000 hundredths
  // and thus 01:00.00, not 00:60.00.
  const hundredths = Math.round(startMs / 10);
  const minutes = Math.floor(hundredths / 6000);
  const seconds = Math.floor((hundredths % 6000) / 100);
  return `[${twoDigits(minutes)}:${twoDigits(seconds)}.${twoDigits(hundredths % 100)}]${text}`;
}

/** A provider's tree of timed lyric sections as LRC text. */
export function lyricsSectionsToLrc(tree: unknown): string {
  const lines = timedLinesOf(tree).sort((a, b) => a.startMs - b.startMs);
  // The key holds time and text, so a chorus sung again later stays. A Map keeps insertion order,
  // which preserves the sorting.
  const distinct = new Map(lines.map((line) => [`${line.startMs}:${line.text}`, line]));
  return normalizeLyricsText([...distinct.values()].map(lrcLine).join('\n'));
}

const sectionTreesOf = (song: JsonRecord): unknown[] =>
  [song, song.mureka_raw, asRecord(song.lyrics_recognition_raw).mureka_recognize_raw].map(
    (holder) => asRecord(holder).lyrics_sections,
  );

/** The most reliable timed lyrics in a vault item's metadata, or else its plain ones. */
export function extractLyrics(metadata: unknown): string {
  const item = asRecord(metadata);
  const songs = [item, asRecord(item.source_song)];
  const candidates = [
    ...songs.map((song) => song.lyrics_recognized_lrc),
    ...songs.flatMap(sectionTreesOf).map(lyricsSectionsToLrc),
    ...songs.flatMap((song) => [song.lyrics_aligned_lrc, song.lrc, song.lrc_text, song.lyrics]),
    item.music_lyrics,
    item.song_lyrics,
    item.formatted_lyrics,
  ];
  const texts = candidates.map(normalizeLyricsText);
  return texts.find(hasTimedLyrics) ?? texts.find(Boolean) ?? '';
}
