import { useEffect, useRef } from 'react';
import { createMarkdownView } from './markdownView';
import './MarkdownText.css';

interface MarkdownTextProps {
  text: string;
  /** Class names for the rendered elements, by tag. Later changes are ignored. */
  tagClasses?: Record<string, string>;
}

/** A Markdown text from the server, sanitised before it is shown. */
export function MarkdownText({ text, tagClasses }: MarkdownTextProps) {
  const element = useRef<HTMLDivElement>(null);
  const show = useRef<(text: string) => Promise<void>>(null);
  useEffect(() => {
    show.current ??= createMarkdownView(element.current!, tagClasses);
    void show.current(text);
  }, [text, tagClasses]);
  return <div ref={element} className="markdown-text" />;
}
