import type { Fact } from './segmentTexts';
import './FactList.css';

/** "tiles" are for short values, "rows" for whole sentences. */
export function FactList({ facts, layout }: { facts: Fact[]; layout: 'tiles' | 'rows' }) {
  return (
    <dl className="mv-fact-list" data-layout={layout}>
      {facts.map(([term, value]) => (
        <div key={term}>
          <dt>{term}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}
