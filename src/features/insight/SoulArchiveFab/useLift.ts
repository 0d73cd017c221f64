import { type RefObject, useLayoutEffect, useState } from 'react';
import { watchLayout } from '@/lib/dom/watchLayout';

const GAP_PX = 8;

/** How far a box has to move up to cover none of the others. */
function liftAbove(box: DOMRect, others: readonly DOMRect[]): number {
  const rising = others
    .filter(({ left, right, height }) => height > 0 && left < box.right && right > box.left)
    .sort((a, b) => b.bottom - a.bottom);
  let lift = 0;
  for (const { top, bottom } of rising) {
    if (top < box.bottom - lift && bottom > box.top - lift) lift = box.bottom - top + GAP_PX;
  }
  return lift;
}

/**
 * Keeps a floating button off the controls of its page that are marked with `data-keep-clear`. Returns how far it
 * has to stand above its corner.
 */
export function useLift(button: RefObject<HTMLElement | null>): number {
  const [lift, setLift] = useState(0);
  // Its cleanup runs before a frame can find the button gone.
  useLayoutEffect(() => {
    const page = button.current?.parentElement;
    if (!page) return;
    const measure = () => {
      const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = button.current!;
      const { left, top } = page.getBoundingClientRect();
      const corner = new DOMRect(left + offsetLeft, top + offsetTop, offsetWidth, offsetHeight);
      const controls = [...page.querySelectorAll('[data-keep-clear]')];
      setLift(
        liftAbove(
          corner,
          controls.map((control) => control.getBoundingClientRect()),
        ),
      );
    };
    return watchLayout(measure, [], page);
  }, [button]);
  return lift;
}
