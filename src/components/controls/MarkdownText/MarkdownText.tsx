import { useEffect, useRef } from 'react';
import { latestOnly } from '@/lib/async/latestOnly';
import { renderMarkdown } from '@/lib/dom/markdown';
import './MarkdownText.css';

interface MarkdownTextProps {
  text: string;
  /** Class names for the rendered elements, by tag. Must keep its identity. */
  tagClasses?: Record<string, string>;
}

/** Keeps the leading blocks that are unchanged, so that a growing text lays out only its end anew. */
function replaceChanged(container: Element, content: DocumentFragment): void {
  const shown = [...container.childNodes];
  const wanted = [...content.childNodes];
  let kept = 0;
  while (shown[kept]?.isEqualNode(wanted[kept] ?? null)) kept++;
  for (const node of shown.slice(kept)) node.remove();
  container.append(...wanted.slice(kept));
}

/** A formatted text of the server, cleaned of everything that could act on the page. */
export function MarkdownText({ text, tagClasses }: MarkdownTextProps) {
  const element = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const rounds = latestOnly();
    const isCurrent = rounds.begin();
    renderMarkdown(text, tagClasses).then(
      (content) => isCurrent() && element.current && replaceChanged(element.current, content),
      // Without its tools the text is still readable as it was written.
      () => isCurrent() && element.current?.replaceChildren(text),
    );
    return () => rounds.end();
  }, [text, tagClasses]);
  return <div ref={element} className="markdown-text" />;
}
