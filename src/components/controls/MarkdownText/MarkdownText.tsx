import { useEffect, useRef } from 'react';
import { latestOnly } from '@/lib/async/latestOnly';
import { renderMarkdown } from '@/lib/dom/markdown';
import './MarkdownText.css';

interface MarkdownTextProps {
  text: string;
  /** Class names for the rendered elements, by tag. Must keep its identity. */
  tagClasses?: Record<string, string>;
}

/** A formatted text of the server, cleaned of everything that could act on the page. */
export function MarkdownText({ text, tagClasses }: MarkdownTextProps) {
  const element = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const rounds = latestOnly();
    const isCurrent = rounds.begin();
    renderMarkdown(text, tagClasses).then(
      (content) => isCurrent() && element.current?.replaceChildren(content),
      // Without its tools the text is still readable as it was written.
      () => isCurrent() && element.current?.replaceChildren(text),
    );
    return () => rounds.end();
  }, [text, tagClasses]);
  return <div ref={element} className="markdown-text" />;
}
