interface Names {
  /** In simplified Chinese, without 文 or 语. */
  zh: string;
  en: string;
  /** The letters or common words that tell its lyrics from others. */
  text?: RegExp;
}

/** `\b` would also end a word at an accented letter. */
const words = (list: string) => new RegExp(`(?<!\\p{L})(?:${list})(?!\\p{L})`, 'giu');

const LANGUAGES: Record<string, Names> = {
  cn: { zh: '中|华|国|汉', en: 'chinese|mandarin', text: /\p{Script=Han}/gu },
  yue: { zh: '粤', en: 'cantonese' },
  en: { zh: '英', en: 'english', text: words('the|and|you|my|of|to|is|it|in') },
  jp: { zh: '日', en: 'japanese', text: /[\p{Script=Hiragana}\p{Script=Katakana}]/gu },
  kr: { zh: '韩', en: 'korean', text: /\p{Script=Hangul}/gu },
  es: { zh: '西班牙', en: 'spanish', text: words('el|los|las|y|que|con|mi|una|del|en') },
  de: { zh: '德', en: 'german', text: words('der|die|das|und|ich|nicht|ein|mit|ist') },
  fr: { zh: '法', en: 'french', text: words('le|les|et|je|tu|des|une|dans|du|est') },
  it: { zh: '意大利', en: 'italian', text: words('il|che|di|non|una|sono|gli|della|e|un') },
  pt: { zh: '葡萄牙', en: 'portuguese', text: words('os|e|que|uma|um|do|da|em|com|no|na') },
  ru: { zh: '俄', en: 'russian', text: /\p{Script=Cyrillic}/gu },
};

const named = (key: 'zh' | 'en') =>
  Object.values(LANGUAGES)
    .map((names) => names[key])
    .join('|');

/** The names of the languages in English. */
export const LANGUAGE_NAMES = new RegExp(`^(?:${named('en')})$`, 'i');

/** How a request names the language to sing in: 用英文, 日语版, "in French", "a Spanish love song". */
export const LANGUAGE_ORDER = new RegExp(
  [
    `(?<![不别]要?用?)(?:用|[成为]|(?<=[写唱要首]))(?:${named('zh')})[文语]版?`,
    `(?<![学说讲]|[不别]要?用)(?:${named('zh')})[文语](?:版|(?=的?(?:[歌词唱]|\\P{L}|$)))`,
    `(?: in(?:to)?|^in(?:to)?|^translate.* to) (?:${named('en')})\\b(?! class)`,
    `\\b(?:${named('en')}) (?=(?:\\w+ )?(?:songs?|lyrics|words|version|ballad|vocals|rap)\\b)`,
    `(?:^|[,.] ?)(?:${named('en')})(?=(?: please)?\\W*$)`,
  ].join('|'),
  'giu',
);

/** The code of the language that a request names last. */
export function askedLanguage(simplified: string): string | undefined {
  const order = simplified.match(LANGUAGE_ORDER)?.at(-1);
  return Object.keys(LANGUAGES).find((code) => {
    const { zh, en } = LANGUAGES[code]!;
    return order && new RegExp(`(?:${zh})[文语]|${en}`, 'i').test(order);
  });
}

/** The code of the language that lyrics are in. */
export function languageOf(lyrics: string): string {
  const counts = Object.entries(LANGUAGES).map(([code, { text }]) => ({
    code,
    count: (text && lyrics.match(text)?.length) ?? 0,
  }));
  return counts.sort((a, b) => b.count - a.count)[0]!.code;
}
