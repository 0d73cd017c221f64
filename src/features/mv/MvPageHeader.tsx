/*
 * Groups a page's kicker, heading and optional intro in one block, so that the children become its
 * only sibling in the header; an empty intro leaves no paragraph.
 */
import type { ReactNode } from 'react';
import './MvPageHeader.css';

interface MvPageHeaderProps {
  kicker: string;
  title: string;
  intro?: string;
  /** Shown beside the texts. */
  children?: ReactNode;
}

export function MvPageHeader({ kicker, title, intro, children }: MvPageHeaderProps) {
  return (
    <header className="mv-page-header">
      <div>
        <p className="ai-mv-kicker">{kicker}</p>
        <h1>{title}</h1>
        {intro && <p className="mv-page-intro">{intro}</p>}
      </div>
      {children}
    </header>
  );
}
