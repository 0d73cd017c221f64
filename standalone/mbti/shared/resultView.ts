import { classNames } from '@/lib/dom/classNames';
import { createButton, createElement } from '@/lib/dom/createElement';
import { isFramed, postToParent } from '@/lib/dom/frameMessages';
import {
  confidenceLevel,
  MBTI_DIMENSION_BAR_ROWS,
  type MbtiLetter,
  MIDPOINT_PERCENT,
} from '@/services/insight/model/mbtiDimensions';
import type { MbtiTheme } from '@/services/insight/model/mbtiThemes';
import { TYPE_DESCRIPTIONS } from '@/services/insight/model/mbtiTypeDescriptions';
import { isMbtiType, mbtiTypeClass, mbtiTypeColors } from '@/services/insight/model/mbtiTypes';
import type { PoleNames } from './poleNames';
import { asLanguage, getT, type Texts } from './texts';
import '@/features/insight/MbtiResult/resultCards.css';

/** The high letter is on the left; each page decides which one that is. */
export interface MbtiResultRow {
  highLabel: MbtiLetter;
  lowLabel: MbtiLetter;
  highPercent: number;
  lowPercent: number;
  isAmbiguous: boolean;
}

export interface ShownResult {
  type: string;
  /** In the order E/I, N/S, F/T, J/P. */
  dimensions: MbtiResultRow[];
  /** Shown to a user who hasn't taken the test. */
  isExample?: boolean;
}

interface ResultViewOptions {
  lang: string;
  letterTheme: MbtiTheme;
  sectionTitle: string;
  /** Null shows only the letters. */
  poleNames: PoleNames | null;
  secondAction: { label: string; onClick(): void };
}

const CHAT_URL = '/mbti-chat?from=mbti-result';

/** The framing screen opens the chat itself, or the app would start again inside its own frame. */
function openChat(): void {
  if (isFramed()) postToParent({ type: 'MBTI_CHAT' });
  else location.assign(CHAT_URL);
}

function createHero(
  { type, dimensions, isExample }: ShownResult,
  { lang, letterTheme }: ResultViewOptions,
): HTMLElement {
  const { title, summary, keywords } = isMbtiType(type)
    ? TYPE_DESCRIPTIONS[type][asLanguage(lang) ?? 'zh']
    : { title: type, summary: '', keywords: [] };
  const confidence = confidenceLevel(dimensions.filter(({ isAmbiguous }) => isAmbiguous).length);
  const letters = createElement('h1', 'result-type-letter', type);
  letters.dataset.letterTheme = letterTheme;

  const hero = createElement(
    'section',
    classNames('card card-glow result-hero', mbtiTypeClass(type)),
    createElement('div', 'result-hero-glow'),
    createElement('p', 'eyebrow', isExample ? getT(lang)['result.example'] : 'Your Personality Type'),
    letters,
    createElement('h2', 'result-title', title),
    createElement(
      'span',
      `result-confidence-badge conf-${confidence}`,
      getT(lang)[`result.confidence.${confidence}`],
    ),
    createElement('p', 'result-summary', summary),
    createElement(
      'div',
      'result-keywords',
      ...keywords.map((word) => createElement('span', 'keyword-tag', word)),
    ),
  );
  const { color, glow } = mbtiTypeColors(type);
  hero.style.setProperty('--type-color', color);
  hero.style.setProperty('--type-glow', glow);
  return hero;
}

function createRow(row: MbtiResultRow, pairClass: string, poleNames: PoleNames | null): HTMLElement {
  const { highLabel, lowLabel, highPercent, lowPercent, isAmbiguous } = row;
  const isLeftActive = highPercent >= MIDPOINT_PERCENT;
  const letter = (label: MbtiLetter, isActive: boolean) =>
    createElement('span', `dim-letter ${isActive ? 'active' : 'inactive'}`, label);
  const name = (label: MbtiLetter) => poleNames && createElement('span', 'dim-name', poleNames[label]);

  const fill = createElement('div', 'dim-bar-fill');
  const thumb = createElement('div', 'dim-thumb');
  const badge = createElement('div', 'dim-percent-badge', `${isLeftActive ? highPercent : lowPercent}%`);
  const position = `${100 - highPercent}%`;
  fill.style.width = position;
  thumb.style.left = position;
  badge.style.left = position;

  return createElement(
    'div',
    classNames('dimension-item dim-row', pairClass, isAmbiguous && 'dim-ambiguous'),
    letter(highLabel, isLeftActive),
    name(highLabel),
    createElement('div', 'dim-track', fill, thumb, badge),
    name(lowLabel),
    letter(lowLabel, !isLeftActive),
  );
}

/** Empty when no row is ambiguous. */
function ambiguityNotice(rows: MbtiResultRow[], t: Texts): string {
  const pieces = rows
    .filter(({ isAmbiguous }) => isAmbiguous)
    .map(
      (row) => `${row.highLabel}/${row.lowLabel}${t['result.notice.paren'](row.highPercent, row.lowPercent)}`,
    );
  if (pieces.length === 0) return '';
  return t['result.notice.prefix'] + pieces.join(t['result.notice.sep']) + t['result.notice.suffix'];
}

export function createResultView(result: ShownResult, options: ResultViewOptions): HTMLElement {
  const { lang, sectionTitle, poleNames, secondAction } = options;
  const t = getT(lang);
  const rows = result.dimensions.map((row, index) =>
    createRow(row, MBTI_DIMENSION_BAR_ROWS[index]!.resultCls, poleNames),
  );
  const notice = ambiguityNotice(result.dimensions, t);
  return createElement(
    'div',
    '',
    createHero(result, options),
    createElement('section', 'card', createElement('h2', 'result-section-title', sectionTitle), ...rows),
    notice !== '' && createElement('p', 'result-notice', notice),
    createElement(
      'div',
      'mbti-actions',
      createButton('mbti-btn is-primary', openChat, t['result.btnRestart']),
      createButton('mbti-btn', secondAction.onClick, secondAction.label),
    ),
  );
}
