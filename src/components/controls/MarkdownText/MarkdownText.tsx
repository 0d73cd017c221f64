import { useEffect, useRef } from 'react';
import { createMarkdownView } from './markdownView';
import './MarkdownText.css';

interface MarkdownTextProps {
  text: string;
  /** Class names for the rendered elements, by tag. Read once. */
  tagClasses?: Record<string, string>;
}

/** A formatted text of the server, cleaned of everything that could act on the page. */
export function MarkdownText({ text, tagClasses }: MarkdownTextProps) {
  const element = useRef<HTMLDivElement>(null);
  const show = useRef<(text: string) => Promise<void>>(null);
  useEffect(() => {
    show.current ??= createMarkdownView(element.current!, tagClasses);
    void show.current(text);
  }, [text, tagClasses]);
  return <div ref={element} className="markdown-text" />;
}
