/*
 * Draws the chosen analysis cards over a backdrop and reports taps to the parent, which holds the
 * open state. Cards and backdrop stay mounted while closed, so `isOpen` switches the backdrop's
 * class, the tab order and the transition delays.
 */
import { useTranslation } from 'react-i18next';
import { useLayer } from '@/lib/react/useLayer';
import { AutoShrinkLabel } from '../AutoShrinkLabel';
import { ANALYSIS_CARDS, type AnalysisCardType } from './cards';
import './AnalysisCardMenu.css';

export type { AnalysisCardType };

export interface AnalysisCardMenuProps {
  isOpen: boolean;
  /**
   * Choosing a card does not call `onClose`, so a parent that wants the menu closed does it here.
   */
  onSelect: (type: AnalysisCardType) => void;
  onClose: () => void;
  /**
   * Wins over `include` when a card is in both.
   */
  exclude?: AnalysisCardType[];
  /** Shows only these cards; an empty list shows all. */
  include?: AnalysisCardType[];
}

/**
 * Seconds. The third card, at index 2, starts after 0.05 + 2 × 0.08 = 0.21 s; on closing, all
 * start at once.
 */
const FIRST_DELAY_S = 0.05;
const STAGGER_S = 0.08;

/** The fan of analysis cards. It opens when the element around it has the class "open". */
export function AnalysisCardMenu({
  isOpen,
  onSelect,
  onClose,
  exclude = [],
  include = [],
}: AnalysisCardMenuProps) {
  const { t } = useTranslation('bazi');
  useLayer(isOpen, onClose);
  // Keeps the order of `ANALYSIS_CARDS`: including `ziwei` and `mbti` still puts `mbti` first.
  const cards = ANALYSIS_CARDS.filter(
    ({ type }) => (include.length === 0 || include.includes(type)) && !exclude.includes(type),
  );

  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the backdrop takes taps only; Escape closes the menu. */}
      <div className={isOpen ? 'fab-backdrop show' : 'fab-backdrop'} onClick={onClose} />
      <div className="fab3-cards">
        {cards.map(({ type, englishKey, chineseKey, figure }, index) => (
          <button
            key={type}
            type="button"
            className="fab3-card"
            tabIndex={isOpen ? 0 : -1}
            style={{ transitionDelay: `${isOpen ? FIRST_DELAY_S + STAGGER_S * index : 0}s` }}
            onClick={(event) => {
              // Keeps the tap from also reaching click handlers on the elements around the menu.
              event.stopPropagation();
              onSelect(type);
            }}
          >
            <svg className="fab3-card-icon" viewBox="0 0 36 36" aria-hidden="true">
              <circle cx="18" cy="18" r="14" opacity="0.25" />
              {figure}
            </svg>
            <span className="fab3-card-labels">
              <AutoShrinkLabel className="fab3-card-en" text={t(englishKey)} />
              <AutoShrinkLabel className="fab3-card-zh" text={t(chineseKey)} />
            </span>
            <span className="fab3-card-arrow" aria-hidden="true">
              ›
            </span>
          </button>
        ))}
      </div>
    </>
  );
}
