import { type RefObject, useCallback, useLayoutEffect, useState } from 'react';
import { clamp } from '../numbers';

/**
 * Rows are added and dropped in blocks, with a spare block on each side, so that most scroll events cause no
 * render.
 */
const BLOCK_ROWS = 6;

/**
 * Windowing for a long list of equally high rows: render those from `start` up to `end` in an element with
 * `spacerStyle`, which takes up the space of the others. `firstRow` is the one that the list begins with.
 */
export function useVisibleRows(
  scroller: RefObject<HTMLElement | null>,
  count: number,
  rowHeightPx: number,
  firstRow = 0,
) {
  // Until it is measured, the list counts as one block high. Without rows at first, it would be laid out twice.
  const [firstBlock, setFirstBlock] = useState(() => Math.floor(firstRow / BLOCK_ROWS) - 1);
  const [lastBlock, setLastBlock] = useState(() => Math.ceil(firstRow / BLOCK_ROWS) + 2);

  const measure = useCallback(() => {
    if (!scroller.current) return;
    const { scrollTop, clientHeight } = scroller.current;
    const blockPx = BLOCK_ROWS * rowHeightPx;
    setFirstBlock(Math.floor(scrollTop / blockPx) - 1);
    setLastBlock(Math.ceil((scrollTop + clientHeight) / blockPx) + 1);
  }, [scroller, rowHeightPx]);

  // After every render, so that a jump made by the caller's own layout effect never paints an empty list.
  useLayoutEffect(measure);

  useLayoutEffect(() => {
    const element = scroller.current;
    if (!element) return;
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    element.addEventListener('scroll', measure, { passive: true });
    return () => {
      observer.disconnect();
      element.removeEventListener('scroll', measure);
    };
  }, [scroller, measure]);

  const end = Math.min(count, lastBlock * BLOCK_ROWS);
  const start = clamp(firstBlock * BLOCK_ROWS, 0, end);
  return { start, end, spacerStyle: { height: count * rowHeightPx, paddingTop: start * rowHeightPx } };
}
