import { seededRandom } from '../../../media/random';
import { SONGBOOKS, type Songbook } from './songbooks';

/** A song needs this long for a second verse, and for a bridge. */
const SECOND_VERSE_SECONDS = 60;
const BRIDGE_SECONDS = 150;

export interface LyricsRequest {
  prompt: string;
  /** A vocal language's code; for any other text the prompt decides. */
  language: string;
  /** Null for a full-length song. */
  seconds: number | null;
}

function songbookFor({ language, prompt }: LyricsRequest): Songbook {
  const isKnown = Object.hasOwn(SONGBOOKS, language);
  const promptLanguage = /\p{Script=Han}/u.test(prompt) ? 'cn' : 'en';
  return SONGBOOKS[isKnown ? language : promptLanguage]!;
}

function shuffled<Item>(items: readonly Item[], random: () => number): Item[] {
  const ranked = items.map((item) => ({ item, rank: random() }));
  return ranked.sort((a, b) => a.rank - b.rank).map(({ item }) => item);
}

/** Stand-in lyrics: a chorus on the prompt's subject, and verses that the seed picks. */
export function writeLyrics(seed: string, request: LyricsRequest): { title: string; lyrics: string } {
  const random = seededRandom(`lyrics ${seed}`);
  const songbook = songbookFor(request);
  const choruses = shuffled(songbook.choruses, random);
  const chorus = choruses.find(({ subject }) => subject?.test(request.prompt)) ?? choruses[0]!;
  const couplets = shuffled(songbook.couplets, random);
  // Two verses and a bridge share the couplets without repeating one.
  const verseLength = couplets.length >= 5 ? 2 : 1;
  const section = (tag: string, lines: string[]) => [`[${tag}]`, ...lines].join('\n').replaceAll(' / ', '\n');
  const refrain = section('Chorus', [chorus.lines]);
  const seconds = request.seconds ?? Infinity;

  const sections = [section('Verse 1', couplets.splice(0, verseLength)), refrain];
  if (seconds >= SECOND_VERSE_SECONDS)
    sections.push(section('Verse 2', couplets.splice(0, verseLength)), refrain);
  if (seconds >= BRIDGE_SECONDS) sections.push(section('Bridge', couplets.splice(0, 1)), refrain);
  return { title: shuffled(chorus.titles, random)[0]!, lyrics: sections.join('\n\n') };
}
