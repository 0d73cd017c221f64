/*
 * Builds a song's description from a fixed table of portraits, using the song's hash and duration
 * rather than its sound. The entry point settles on one language and one portrait, then has that
 * portrait rendered twice, in the chosen language and in English, so both versions tell of the
 * same genres, instruments and moods. Rendering splits the slash-separated lists and puts their
 * leading words into sentence templates.
 */
import { seededRandom } from '../../../media/random';
import { LANGUAGES, type Language } from '../../../records/mv/branchRequests';
import type { SongAudio } from '../../../records/songAudio';

/** The app's keys for the genre, which find the portrait of a vault song. */
type Portrait = { genreKeys: string[] } & Record<
  Language,
  [genres: string, instruments: string, moods: string]
>;

/**
 * Order matters inside the lists: the first genre, the first two instruments and the first two
 * moods go into the prose, so a new portrait needs at least two instruments and two moods in each
 * language. Genre keys match exactly, including case, and the first portrait that holds the key
 * wins.
 */
const PORTRAITS: Portrait[] = [
  {
    genreKeys: ['Pop', 'Indie', 'R&B'],
    'zh-CN': ['流行/独立流行', '钢琴/电吉他/贝斯/鼓组', '温暖/治愈/都市/期待'],
    'zh-TW': ['流行/獨立流行', '鋼琴/電吉他/貝斯/鼓組', '溫暖/療癒/都市/期待'],
    en: ['Pop/Indie Pop', 'Piano/Electric Guitar/Bass/Drums', 'Warm/Healing/Urban/Hopeful'],
  },
  {
    genreKeys: ['Electronic', 'Synthwave', 'EDM', 'Disco', 'Hip-Hop', 'Trap'],
    'zh-CN': ['电子/合成器流行', '合成器/鼓机/合成贝斯', '梦幻/夜色/律动/未来感'],
    'zh-TW': ['電子/合成器流行', '合成器/鼓機/合成貝斯', '夢幻/夜色/律動/未來感'],
    en: ['Electronic/Synth-pop', 'Synthesizer/Drum Machine/Synth Bass', 'Dreamy/Nocturnal/Groovy/Futuristic'],
  },
  {
    genreKeys: ['Folk', 'Country', 'Chinese'],
    'zh-CN': ['民谣/原声', '木吉他/口琴/手鼓', '怀旧/温柔/质朴/远方'],
    'zh-TW': ['民謠/原聲', '木吉他/口琴/手鼓', '懷舊/溫柔/質樸/遠方'],
    en: ['Folk/Acoustic', 'Acoustic Guitar/Harmonica/Hand Drum', 'Nostalgic/Gentle/Earthy/Wandering'],
  },
  {
    genreKeys: ['Jazz', 'Blues', 'Soul', 'Lo-Fi'],
    'zh-CN': ['爵士/灵魂乐', '电钢琴/萨克斯/低音提琴', '慵懒/浪漫/雨夜/松弛'],
    'zh-TW': ['爵士/靈魂樂', '電鋼琴/薩克斯風/低音提琴', '慵懶/浪漫/雨夜/鬆弛'],
    en: ['Jazz/Soul', 'Electric Piano/Saxophone/Double Bass', 'Languid/Romantic/Rainy/Relaxed'],
  },
  {
    genreKeys: ['Ambient', 'Score', 'Classical'],
    'zh-CN': ['氛围音乐/电影配乐', '弦乐/钢琴/钟琴', '空灵/宁静/辽阔/神秘'],
    'zh-TW': ['氛圍音樂/電影配樂', '弦樂/鋼琴/鐘琴', '空靈/寧靜/遼闊/神祕'],
    en: ['Ambient/Film Score', 'Strings/Piano/Glockenspiel', 'Ethereal/Peaceful/Vast/Mysterious'],
  },
];

type Words = Record<'genre' | 'lead' | 'support' | 'mood' | 'secondMood', string>;

const PROSE: Record<Language, (words: Words) => [summary: string, description: string]> = {
  'zh-CN': ({ genre, lead, support, mood, secondMood }) => [
    `一首以${lead}为主导的${genre}作品，气质${mood}而${secondMood}。`,
    `${lead}在开头铺陈主题，${support}随后加入，把情绪逐层推向副歌；尾奏回到最初的动机，留下${mood}的余韵。`,
  ],
  'zh-TW': ({ genre, lead, support, mood, secondMood }) => [
    `一首以${lead}為主導的${genre}作品，氣質${mood}而${secondMood}。`,
    `${lead}在開頭鋪陳主題，${support}隨後加入，把情緒逐層推向副歌；尾奏回到最初的動機，留下${mood}的餘韻。`,
  ],
  // Table words are capitalised for use as tags, so English lowercases those that land inside a
  // sentence. The first portrait gives "Warm and healing pop, led by the piano."
  en: ({ genre, lead, support, mood, secondMood }) => [
    `${mood} and ${secondMood.toLowerCase()} ${genre.toLowerCase()}, led by the ${lead.toLowerCase()}.`,
    `The ${lead.toLowerCase()} sets out the theme, then the ${support.toLowerCase()} joins and builds toward the chorus. The outro returns to the opening motif and lets it linger.`,
  ],
};

function portray(portrait: Portrait, language: Language) {
  const [genres = [], instrument = [], tags = []] = portrait[language].map((list) => list.split('/'));
  const [summary, description] = PROSE[language]({
    genre: genres[0]!,
    lead: instrument[0]!,
    support: instrument[1]!,
    mood: tags[0]!,
    secondMood: tags[1]!,
  });
  return { genres, instrument, tags, summary, description };
}

/**
 * Simulates a model that listens to the song: picks one of a few portraits, by the song's genre where it is
 * known.
 */
export function describeSong(audio: SongAudio, knownGenre: unknown, wantedLanguage: string) {
  // A prefix match lets a longer tag such as en-US find en. A bare zh matches nothing and takes
  // the fallback.
  const language = LANGUAGES.find((code) => wantedLanguage.startsWith(code)) ?? 'zh-CN';
  // A missing genre becomes the string "undefined", which matches no key, so the hash decides. A
  // draw of 0.5 gives floor(0.5 * 5) = 2, the folk portrait.
  const portrait =
    PORTRAITS.find(({ genreKeys }) => genreKeys.includes(String(knownGenre))) ??
    PORTRAITS[Math.floor(seededRandom(audio.hash)() * PORTRAITS.length)]!;
  const local = portray(portrait, language);
  const english = portray(portrait, 'en');
  // Rounding comes before the split into minutes and seconds, so 119,600 ms reads 2:00 and not
  // 1:60.
  const seconds = Math.round(audio.durationMs / 1000);

  return {
    ...local,
    language,
    facts: {
      duration: `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`,
      primary_genre: local.genres[0],
      primary_instrument: local.instrument[0],
      mood: local.tags[0],
    },
    description_en: english.description,
    tags_en: english.tags,
    genres_en: english.genres,
    instrument_en: english.instrument,
    translation_ok: true,
  };
}
