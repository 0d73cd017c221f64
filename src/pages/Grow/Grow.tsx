/*
 * Shows example cards in rows under a bar of category pills. The selected category is the one
 * piece of state: a click on a pill replaces it, and the next render filters the fixed rows
 * afresh. The cards themselves come from the content module, while the labels around them go
 * through the translations.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import { GROW_CATEGORIES, GROW_ROWS, type GrowCard, type GrowCategory } from './content';
import './Grow.css';
import './motifs.css';

/**
 * A featured card differs in three ways: the extra class, the ring drawing and the badge. The
 * title and subtitle carry their own language tag because they stay Chinese whatever language the
 * page is in.
 */
function ContentCard({ cat, title, subtitle, motif, isFeatured }: GrowCard) {
  const { t } = useTranslation('grow');
  return (
    <article className={classNames('grow-content-card', isFeatured && 'featured')} data-cat={cat}>
      <div className="grow-card-img" data-motif={motif}>
        {isFeatured && (
          <svg viewBox="0 0 320 180" aria-hidden="true">
            <circle cx="160" cy="80" r="54" opacity="0.35" />
            <circle cx="160" cy="80" r="32" opacity="0.7" />
            <circle cx="160" cy="80" r="5" fill="currentColor" />
          </svg>
        )}
      </div>
      <div className="grow-card-text">
        {isFeatured && <p className="grow-card-label">{t('featured_badge')}</p>}
        <h2 className="grow-card-title" lang="zh-CN">
          {title}
        </h2>
        <p className="grow-card-subtitle" lang="zh-CN">
          {subtitle}
        </p>
      </div>
    </article>
  );
}

export default function Grow() {
  const { t } = useTranslation('grow');
  const [selected, setSelected] = useState<GrowCategory>('all');

  return (
    <div className="grow-page">
      <div className="grow-categories-wrap">
        <div {...mouseScroll} className="grow-categories">
          {GROW_CATEGORIES.map((category) => (
            <button
              key={category}
              type="button"
              className={classNames('grow-cat-pill', category === selected && 'active')}
              aria-pressed={category === selected}
              onClick={() => setSelected(category)}
            >
              {t(`cat_${category}`)}
            </button>
          ))}
        </div>
      </div>
      <div className="grow-new-scroll">
        <div className="grow-cards">
          {GROW_ROWS.map((row, index) => {
            // The motif serves as the key, so two cards in one row must not share one.
            const cards = row
              .filter(({ cat }) => selected === 'all' || cat === selected)
              .map((card) => <ContentCard key={card.motif} {...card} />);
            // Judged by the full row, not by what the filter left. With 'body' selected, the
            // second row keeps one of its two cards and still gets the pair wrapper. A row with no
            // card left gets no wrapper, so no empty box remains.
            const isPair = row.length > 1 && cards.length > 0;
            return isPair ? (
              <div key={index} className="grow-cards-pair">
                {cards}
              </div>
            ) : (
              cards
            );
          })}
        </div>
      </div>
    </div>
  );
}
