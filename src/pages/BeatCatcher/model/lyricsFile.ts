const METADATA_TAG = /^\[(?:ar|al|ti|au|by|offset|re|ve|length|id|tool|encoding|language):.*\]$/i;
const SRT_RANGE = /^\d{1,2}:\d{2}:\d{2}[,.]\d{3}\s*-->\s*\d{1,2}:\d{2}:\d{2}[,.]\d{3}/;
const SECTION_MARKER = /^\[(?:Verse|Chorus|Pre-Chorus|Bridge|Outro|Intro|Hook|Interlude|Refrain)[^\]]*\]$/i;
const LINE_TIME_TAGS = /^(?:\[\d{1,3}:\d{1,2}(?:[.:]\d{1,3})?\])+/;
const WORD_TIME_TAGS = /<\d{1,3}:\d{1,2}(?:[.:]\d{1,3})?>/g;
const TIMED_LINE = /^\[\d{1,2}:\d{1,2}(?:\.\d{1,3})?\]/;

const BYTE_ORDER_MARKS = {
  'utf-8': [0xef, 0xbb, 0xbf],
  'utf-16le': [0xff, 0xfe],
  'utf-16be': [0xfe, 0xff],
};

/** Throws for anything but a text, such as a photo. */
export function decodeLyricsFile(bytes: Uint8Array): string {
  for (const [encoding, mark] of Object.entries(BYTE_ORDER_MARKS)) {
    if (mark.every((byte, index) => bytes[index] === byte)) return new TextDecoder(encoding).decode(bytes);
  }
  if (bytes.includes(0)) throw new Error('not_a_text');
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('gb18030').decode(bytes);
  }
}

/** The words and section markers of an LRC, SRT or plain text. */
export function stripLyricTimings(text: string): string {
  // Trimming also takes a byte-order mark.
  const lines = text.split(/\r\n?|\n/).map((line) => line.trim());
  const isCueNumber = (line: string, index: number) =>
    /^\d+$/.test(line) && SRT_RANGE.test(lines[index + 1] ?? '');
  return lines
    .filter((line, index) => !METADATA_TAG.test(line) && !SRT_RANGE.test(line) && !isCueNumber(line, index))
    .map((line) =>
      SECTION_MARKER.test(line) ? line : line.replace(LINE_TIME_TAGS, '').replace(WORD_TIME_TAGS, '').trim(),
    )
    .filter(Boolean)
    .join('\n');
}

export function needsTiming(lyrics: string): boolean {
  const text = lyrics.trim();
  return text !== '' && !text.split('\n').some((line) => TIMED_LINE.test(line));
}
