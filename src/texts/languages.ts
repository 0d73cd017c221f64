/** The interface's languages, in the order in which a tap steps through them. */
export const LANGUAGES = {
  'zh-CN': { name: '简体中文', shortName: '简', locale: 'zh-CN', codes: /^zh/i },
  'zh-TW': { name: '繁體中文', shortName: '繁', locale: 'zh-TW', codes: /^zh.(tw|hk)/i },
  en: { name: 'English', shortName: 'EN', locale: 'en-US', codes: /^en/i },
} as const;

export type UiLanguage = keyof typeof LANGUAGES;
/** One text in its languages. */
export type TextEntry = Record<UiLanguage, string>;

export const UI_LANGUAGES = Object.keys(LANGUAGES) as UiLanguage[];
/** Shown when the device's language is none of these. */
export const FALLBACK_LANGUAGE: UiLanguage = 'zh-CN';

/** The language for a code such as "zh-HK" or "en-GB". */
export const findLanguage = (code: string): UiLanguage | undefined =>
  // The first row matches every Chinese code, so the more specific ones are tried before it.
  UI_LANGUAGES.findLast((language) => LANGUAGES[language].codes.test(code));

export const uiLanguage = (code: string): UiLanguage => findLanguage(code) ?? FALLBACK_LANGUAGE;

export const isEnglish = (code: string): boolean => uiLanguage(code) === 'en';

export const nextLanguage = (code: string): UiLanguage =>
  UI_LANGUAGES[UI_LANGUAGES.indexOf(uiLanguage(code)) + 1] ?? UI_LANGUAGES[0]!;
