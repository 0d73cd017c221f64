import type { ComponentProps } from 'react';
import './MvPage.css';

/** The scrolling background and the content column of every MV page, with room for the back bar. */
export function MvPage({ className = '', children, ...attributes }: ComponentProps<'main'>) {
  return (
    <main className={`ai-mv-page ${className}`.trim()} {...attributes}>
      <div className="ai-mv-column">{children}</div>
    </main>
  );
}
