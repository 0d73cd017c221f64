import type { ReactNode } from 'react';
import type { ProfileWork } from '@/services/works/profileWorks';
import { balanceColumns } from './model/columns';
import { WorkCard, type WorkCardOptions } from './WorkCard';
import './WorksGrid.css';

export interface WorksGridProps extends WorkCardOptions {
  works: readonly ProfileWork[];
  equalCardGap?: boolean;
  emptyNode?: ReactNode;
}

/** Published works in two masonry columns. It only presents: the page decides what each press does. */
export function WorksGrid({ works, equalCardGap = false, emptyNode = null, ...card }: WorksGridProps) {
  if (works.length === 0) return emptyNode;
  const columns = balanceColumns(works, {
    emptyDescription: card.labels.emptyDescription,
    showAuthor: card.showAuthor ?? false,
  });

  return (
    <div className={equalCardGap ? 'works-grid works-grid--equal-gap' : 'works-grid'}>
      {Object.entries(columns).map(([side, column]) => (
        <div key={side} className="works-grid-column">
          {column.map((work) => (
            <WorkCard key={work.id} work={work} {...card} />
          ))}
        </div>
      ))}
    </div>
  );
}
