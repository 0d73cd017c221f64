import { createElement, type ReactNode } from 'react';

const EMPHASIS = /<(em|b)>(.*?)<\/\1>/gi;

/** Knows `<em>` and `<b>`; any other markup stays plain text. */
export function renderEmphasis(text: string): ReactNode[] {
  const nodes: ReactNode[] = [];
  let position = 0;
  for (const { 0: whole, 1: tag = '', 2: content, index } of text.matchAll(EMPHASIS)) {
    nodes.push(text.slice(position, index), createElement(tag.toLowerCase(), { key: index }, content));
    position = index + whole.length;
  }
  return [...nodes, text.slice(position)];
}
