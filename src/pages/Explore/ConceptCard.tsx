/*
 * Shows the card of one selected concept: its name, the English name beneath where that differs, a
 * text and some random figures. The parent owns the selection and passes a position in the concept
 * lists. The figures live in the state of a child component whose key joins language and revision,
 * so a change of either remounts it.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { randomBetween } from '@/lib/numbers';
import { getConceptTexts } from './model/concepts';

const FIGURES = [
  { label: 'node_stat_depth', least: 1, most: 5 },
  { label: 'node_stat_links', least: 3, most: 12 },
  { label: 'node_stat_resonance', least: 1, most: 20 },
] as const;

/** Decoration: random numbers, new at every mount. */
function Figures() {
  const { t } = useTranslation('explore');
  // Drawn in the state initializer, so the numbers stay put when the card re-renders. Adding 1 to
  // `most` lets Math.floor reach it: for depth, a draw from 1 up to 6 is cut to 1, 2, 3, 4 or 5.
  const [values] = useState(() =>
    FIGURES.map(({ least, most }) => Math.floor(randomBetween(least, most + 1))),
  );
  return (
    <ul className="star-chain-info-figures">
      {FIGURES.map(({ label }, index) => (
        <li key={label}>
          <b>{values[index]}</b>
          {t(label)}
        </li>
      ))}
    </ul>
  );
}

interface ConceptCardProps {
  idx: number;
  /** Each change draws new figures. */
  revision: number;
  onClose: () => void;
}

export function ConceptCard({ idx, revision, onClose }: ConceptCardProps) {
  const { t, i18n } = useTranslation('common');
  const { names, descs } = getConceptTexts(i18n.language);
  // Both lists use the same order, so one idx finds the same concept in either language.
  const englishName = getConceptTexts('en').names[idx];

  return (
    <aside className="star-chain-info" aria-live="polite">
      <button type="button" className="star-chain-info-close" aria-label={t('btn.close')} onClick={onClose}>
        ✕
      </button>
      <h2>{names[idx]}</h2>
      {names[idx] !== englishName && <small>{englishName}</small>}
      <p>{descs[idx]}</p>
      <Figures key={`${i18n.language}:${revision}`} />
    </aside>
  );
}
