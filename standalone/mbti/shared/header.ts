import { type Child, createButton, createElement } from '@/lib/dom/createElement';
import {
  MBTI_THEME_SWATCHES,
  type MbtiTheme,
  nextMbtiResultTheme,
  persistMbtiResultTheme,
} from '@/services/insight/model/mbtiThemes';
import { getT, LANGUAGES, type Language, shownLanguage } from './texts';
import '@/features/insight/MbtiResult/mbtiSurface.css';
import './page.css';

const THEME_LABELS: Record<MbtiTheme, { zh: string; en: string }> = {
  cosmos: { zh: '星夜', en: 'Cosmos' },
  neris: { zh: '薄荷', en: 'Mint' },
  aurora: { zh: '晨光', en: 'Aurora' },
  void: { zh: '深渊', en: 'Void' },
};

interface HeaderOptions {
  startTheme: MbtiTheme;
  /** Without it there is no back button. */
  onBack?: () => void;
  onLanguageChange(language: Language): void;
  onThemeChange?(): void;
  middle?: Child;
}

/** The header of all three pages. It owns the page's theme. */
export function createHeader({ startTheme, onBack, onLanguageChange, onThemeChange, middle }: HeaderOptions) {
  let theme = startTheme;
  let language: Language = 'zh';

  const back = onBack && createButton('back-btn', onBack);
  const label = createElement('span', '');
  const swatch = createElement('span', 'theme-swatch');
  const switcher = createButton('theme-switcher', cycleTheme, label, swatch);
  const languageButtons = LANGUAGES.map((code) =>
    createButton('', () => onLanguageChange(code), getT(code)['lang.label']),
  );

  function updateThemeLabel(): void {
    label.textContent = THEME_LABELS[theme][language === 'en' ? 'en' : 'zh'];
  }

  function applyTheme(next: MbtiTheme): void {
    theme = next;
    document.body.dataset.theme = theme;
    swatch.style.background = MBTI_THEME_SWATCHES[theme];
    updateThemeLabel();
    persistMbtiResultTheme(theme);
  }

  function cycleTheme(): void {
    applyTheme(nextMbtiResultTheme(theme));
    onThemeChange?.();
  }

  applyTheme(startTheme);
  return {
    element: createElement(
      'header',
      'mbti-header',
      back,
      middle,
      createElement('div', 'lang-switch', ...languageButtons),
      switcher,
    ),
    theme: () => theme,
    showLanguage(code: string): void {
      language = shownLanguage(code);
      document.documentElement.lang = getT(language).htmlLang;
      if (back) back.textContent = getT(language)['result.back'];
      languageButtons.forEach((button, index) => {
        button.classList.toggle('active', LANGUAGES[index] === language);
      });
      updateThemeLabel();
    },
  };
}
