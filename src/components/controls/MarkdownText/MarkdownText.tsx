import { useEffect, useRef } from 'react';
import { latestOnly } from '@/lib/async/latestOnly';
import { renderMarkdown } from '@/lib/dom/markdown';
import './MarkdownText.css';

/** A formatted text of the server, cleaned of everything that could act on the page. */
export function MarkdownText({ text }: { text: string }) {
  const element = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const rounds = latestOnly();
    const isCurrent = rounds.begin();
    renderMarkdown(text).then(
      (content) => isCurrent() && element.current?.replaceChildren(content),
      // Without its tools the text is still readable as it was written.
      () => isCurrent() && element.current?.replaceChildren(text),
    );
    return () => rounds.end();
  }, [text]);
  return <div ref={element} className="markdown-text" />;
}
