import { seededRandom, shuffled } from '../media/random';
import { type Draft, draftSong } from './draft';
import { nameIn } from './names';
import { phrasesOf } from './phrases';
import { isTraditional, simplify } from './script';
import { SONGBOOKS } from './songbooks';
import { findThemes } from './themes';
import { capitalized } from './titles';

export interface LyricsRequest {
  prompt: string;
  /** The moods and the genre, in the form's English words. */
  style: string[];
  /** A vocal language's code; for any other text the prompt decides. */
  language: string;
  /** Null for a full-length song. */
  seconds: number | null;
}

/** A song needs this long for a second verse, a bridge and an ending. */
const SECOND_VERSE_SECONDS = 60;
const BRIDGE_SECONDS = 150;
const OUTRO_SECONDS = 200;

/** Letters that neither English nor Chinese has. */
const OTHER_LETTERS = /(?!\p{ASCII}|\p{Script=Han})\p{L}/u;

/** For the languages with little material: the prompt's own words, or else its themes by name, open the refrain. */
function draftFromSongbook(seed: string, { prompt, language }: LyricsRequest): Draft {
  const { couplets, choruses } = SONGBOOKS[language]!;
  const random = seededRandom(`lyrics ${seed}`);
  const phrases = phrasesOf(prompt, prompt, language === 'jp' && OTHER_LETTERS.test(prompt) ? 'zh' : 'en');
  const themes = findThemes(prompt, simplify(prompt)).flatMap(({ id }) => nameIn(language, id) ?? []);
  const hooks = OTHER_LETTERS.test(prompt) || themes.length === 0 ? phrases : themes;
  const chorus = shuffled(choruses, random)[0]!;
  const [first, second, bridge] = shuffled(couplets, random);
  return {
    title: capitalized(hooks[0] ?? shuffled(chorus.titles, random)[0]!),
    verses: [[first!], [second!]],
    refrain: [...hooks.slice(0, 2), chorus.lines],
    bridge: bridge!,
  };
}

function draftIn(seed: string, request: LyricsRequest): Draft {
  const { language, prompt } = request;
  if (Object.hasOwn(SONGBOOKS, language)) return draftFromSongbook(seed, request);
  const isChinese = ['cn', 'yue'].includes(language) || (language !== 'en' && /\p{Script=Han}/u.test(prompt));
  if (!isChinese) return draftSong(seed, request, 'en');
  const draft = draftSong(seed, request, 'zh');
  if (isTraditional(prompt)) return draft;
  return JSON.parse(simplify(JSON.stringify(draft))) as Draft;
}

/** Stand-in lyrics about what the prompt says, in the wanted language and as long as the song needs them. */
export function writeLyrics(seed: string, request: LyricsRequest): { title: string; lyrics: string } {
  const { title, verses, refrain, bridge } = draftIn(seed, request);
  const section = (tag: string, parts: string[]) =>
    [`[${tag}]`, ...parts.flatMap((part) => part.split(' / ')).map(capitalized)].join('\n');
  const chorus = section('Chorus', refrain);
  const seconds = request.seconds ?? Infinity;
  const sections = [section('Verse 1', verses[0]), chorus];
  if (seconds >= SECOND_VERSE_SECONDS) sections.push(section('Verse 2', verses[1]), chorus);
  if (seconds >= BRIDGE_SECONDS) sections.push(section('Bridge', [bridge]), chorus);
  if (seconds >= OUTRO_SECONDS) sections.push(section('Outro', [refrain[0]!]));
  return { title, lyrics: sections.join('\n\n') };
}
