import type { ReactNode } from 'react';
import { useGrowingList } from '@/lib/react/useGrowingList';
import type { ProfileWork } from '@/services/works/profileWorks';
import { balanceColumns } from './model/columns';
import { WorkCard, type WorkCardOptions } from './WorkCard';
import './WorksGrid.css';

const CARDS_PER_SCREEN = 6;
/** Adds two rows at a time, a screen ahead. */
const REVEAL = { pageSize: 4, aheadPx: 800 };

export interface WorksGridProps extends WorkCardOptions {
  works: readonly ProfileWork[];
  /** For a page that opens scrolled down: the cards up to this one are rendered from the start. */
  startIndex?: number;
  equalCardGap?: boolean;
  emptyNode?: ReactNode;
  /** Shown behind the last card. */
  endNode?: ReactNode;
}

/** Published works in two masonry columns. It only displays them; the page handles all presses. */
export function WorksGrid({
  works,
  startIndex = 0,
  equalCardGap = false,
  emptyNode = null,
  endNode = null,
  ...card
}: WorksGridProps) {
  // The page can only scroll to a card if there is a screenful of cards below it.
  const firstCount = startIndex > 0 ? startIndex + CARDS_PER_SCREEN : REVEAL.pageSize;
  const { shown, endRef } = useGrowingList(works, { ...REVEAL, firstCount });
  if (works.length === 0) return emptyNode;
  const columns = balanceColumns(shown, {
    emptyDescription: card.labels.emptyDescription,
    showAuthor: card.showAuthor ?? false,
  });

  return (
    <>
      <div className={equalCardGap ? 'works-grid works-grid--equal-gap' : 'works-grid'}>
        {Object.entries(columns).map(([side, column]) => (
          <div key={side} className="works-grid-column">
            {column.map((work) => (
              <WorkCard key={work.id} work={work} {...card} />
            ))}
          </div>
        ))}
      </div>
      {shown.length < works.length ? <div ref={endRef} /> : endNode}
    </>
  );
}
