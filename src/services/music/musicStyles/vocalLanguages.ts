const BASIC_LANGUAGES = ['cn', 'en', 'jp', 'kr', 'yue'] as const;

const ALL_VOCAL_LANGUAGES = [...BASIC_LANGUAGES, 'es', 'de', 'fr', 'it', 'pt', 'ru'] as const;

const isKnown = (code: string): boolean => (ALL_VOCAL_LANGUAGES as readonly string[]).includes(code);

const OTHER_NAMES: Record<string, string> = { ja: 'jp', 粤语: 'yue', cantonese: 'yue' };

/** The code of a language. An unknown language stays as it was typed. */
export function normalizeVocalLanguage(text: string): string {
  const trimmed = text.trim();
  const name = trimmed.toLowerCase();
  return isKnown(name) ? name : (OTHER_NAMES[name] ?? trimmed);
}

export const vocalLanguagesForModel = (modelCode: string, mode: string): readonly string[] =>
  mode === 'pro' && (modelCode === 'M0' || modelCode === 'M3') ? ALL_VOCAL_LANGUAGES : BASIC_LANGUAGES;

/** Languages that aren't built in, but typed by the user, count as supported. */
export function isVocalLanguageSupported(modelCode: string, mode: string, language: string): boolean {
  const code = normalizeVocalLanguage(language);
  return !isKnown(code) || vocalLanguagesForModel(modelCode, mode).includes(code);
}

const STORED_NAMES: Record<string, string> = {
  zh: 'cn',
  'zh-cn': 'cn',
  chinese: 'cn',
  mandarin: 'cn',
  中文: 'cn',
  english: 'en',
  英文: 'en',
  ja: 'jp',
  japanese: 'jp',
  日语: 'jp',
  日語: 'jp',
  ko: 'kr',
  korean: 'kr',
  韩语: 'kr',
  韓語: 'kr',
};

/** The code of the language that is stored with a song, under any of its names. */
export function storedVocalLanguage(text: string): string {
  const name = text.toLowerCase();
  const code = STORED_NAMES[name] ?? name;
  return isKnown(code) ? code : text;
}

export const isCustomLanguage = (language: string): boolean => language !== '' && !isKnown(language);

const count = (text: string, letters: RegExp): number => text.match(letters)?.length ?? 0;

/** The language of lyrics by their letters; section names and time tags don't count. */
export function detectLyricsLanguage(lyrics: string): string | undefined {
  const text = lyrics.replace(/^\s*\[[^\]]*\]\s*/gm, '').replace(/\{[^}]*\}/g, '');
  const hangul = count(text, /[\uAC00-\uD7AF]/g);
  const kana = count(text, /[\u3040-\u30FF]/g);
  const cjk = count(text, /[\u3400-\u9FFF]/g);
  const latin = count(text, /[A-Za-z]/g);
  if (hangul >= 2 && hangul >= kana && hangul >= cjk) return 'kr';
  if (kana >= 2) return 'jp';
  if (cjk >= 2 && 2 * cjk >= latin) return 'cn';
  if (latin >= 8) return 'en';
  return cjk > 0 ? 'cn' : undefined;
}
