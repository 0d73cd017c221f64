import { type RefObject, useCallback, useLayoutEffect, useState } from 'react';
import { clamp } from '../numbers';

/**
 * Rows are added and dropped in blocks, with a spare block on each side, so that most scroll events cause no
 * render.
 */
const BLOCK_ROWS = 6;

/**
 * Windowing for a long list of equally high rows: render those from `start` up to `end` in an element with
 * `spacerStyle`, which takes up the space of the others. `firstRow` is the one that the list begins with. Pass that
 * element as `list` if other content scrolls above it.
 */
export function useVisibleRows(
  scroller: RefObject<HTMLElement | null>,
  count: number,
  rowHeightPx: number,
  { firstRow = 0, list }: { firstRow?: number; list?: RefObject<HTMLElement | null> } = {},
) {
  // Until it is measured, the list counts as one block high. Without rows at first, it would be laid out twice.
  const [firstBlock, setFirstBlock] = useState(() => Math.floor(firstRow / BLOCK_ROWS) - 1);
  const [lastBlock, setLastBlock] = useState(() => Math.ceil(firstRow / BLOCK_ROWS) + 2);

  const measure = useCallback(() => {
    if (!scroller.current) return;
    const { scrollTop, clientHeight, offsetTop } = scroller.current;
    const top = scrollTop - (list?.current ? list.current.offsetTop - offsetTop : 0);
    const blockPx = BLOCK_ROWS * rowHeightPx;
    setFirstBlock(Math.floor(top / blockPx) - 1);
    setLastBlock(Math.ceil((top + clientHeight) / blockPx) + 1);
  }, [scroller, list, rowHeightPx]);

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

  const end = clamp(lastBlock * BLOCK_ROWS, 0, count);
  const start = clamp(firstBlock * BLOCK_ROWS, 0, end);
  return { start, end, spacerStyle: { height: count * rowHeightPx, paddingTop: start * rowHeightPx } };
}
