import { useLayoutEffect, useRef } from 'react';
import type { ChatMessage } from '@/services/social/directMessages';
import { isPending } from './messages';

const NEAR_END_PX = 40;

/**
 * The scroll position of a list of messages. Its end stays in view when the list grows or the keyboard opens; once
 * the user has scrolled up, the first visible row keeps its place instead. The user's own message is always shown.
 */
export function useChatPosition(messages: readonly ChatMessage[]) {
  const pane = useRef<HTMLDivElement>(null);
  /** The first visible row and its distance from the top; null at the end of the list. */
  const kept = useRef<{ row: HTMLElement; top: number }>(null);

  const sendingId = messages.findLast(isPending)?.id;
  useLayoutEffect(() => {
    if (!sendingId) return;
    kept.current = null;
    // Now, since the event of an earlier scroll may still arrive before the new row is laid out.
    pane.current!.scrollTop = pane.current!.scrollHeight;
  }, [sendingId]);

  useLayoutEffect(() => {
    const element = pane.current!;
    const measureEnd = () => element.scrollHeight - element.clientHeight;
    let knownEnd = measureEnd();

    function keepFirstRow(): void {
      const { scrollTop } = element;
      const rows = [...element.querySelectorAll<HTMLElement>('.thread-row')];
      const row = rows.find(({ offsetTop, offsetHeight }) => offsetTop + offsetHeight > scrollTop);
      kept.current = row ? { row, top: row.offsetTop - scrollTop } : null;
    }
    function onScroll(): void {
      // New rows may be laid out before the event of an earlier scroll arrives: then the former end counts.
      const isAtEnd = element.scrollTop >= Math.min(knownEnd, measureEnd()) - NEAR_END_PX;
      if (isAtEnd) kept.current = null;
      else keepFirstRow();
    }
    /** The rest of a long message opens below what was read so far, also at the end of the list. */
    function onClick({ target }: MouseEvent): void {
      if (target instanceof Element && target.closest('[aria-expanded="false"]')) keepFirstRow();
    }
    const observer = new ResizeObserver(() => {
      knownEnd = measureEnd();
      const { row, top = 0 } = kept.current ?? {};
      element.scrollTop = row?.isConnected ? row.offsetTop - top : knownEnd;
    });
    observer.observe(element);
    observer.observe(element.firstElementChild!);
    element.addEventListener('scroll', onScroll, { passive: true });
    element.addEventListener('click', onClick);
    return () => {
      observer.disconnect();
      element.removeEventListener('click', onClick);
      element.removeEventListener('scroll', onScroll);
    };
  }, []);

  return pane;
}
