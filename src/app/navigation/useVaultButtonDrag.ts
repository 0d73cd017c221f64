import { type PointerEvent, useState } from 'react';
import { beyond } from '@/lib/gestures/dragIntent';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { keepInside, type Offsets, type Space } from './vaultButtonPlace';

const DRAG_FROM_PX = 10;

function currentSpace(): Space {
  const nav = document.querySelector('.bottom-nav-fixed .bottom-nav, .dv2-nav-wrap');
  const published = getComputedStyle(document.documentElement).getPropertyValue('--bottom-nav-height');
  return {
    width: window.innerWidth,
    height: window.innerHeight,
    navHeight: Math.max(nav?.getBoundingClientRect().height ?? 0, Number.parseFloat(published) || 0),
  };
}

/** Read from the styles, because the button's box grows and shrinks under the pointer. */
function offsetsOf(button: HTMLElement): Offsets {
  const { right, bottom } = getComputedStyle(button);
  return { right: Number.parseFloat(right), bottom: Number.parseFloat(bottom) };
}

/** Lets the button be dragged. `dragged` is null until the user has done so. */
export function useVaultButtonDrag() {
  const [dragged, setDragged] = useState<Offsets | null>(null);
  const drag = usePointerDrag();

  function onPointerDown(event: PointerEvent<HTMLButtonElement>): void {
    const start = offsetsOf(event.currentTarget);
    const hasBegun = drag.begin(event, {
      intent: beyond(DRAG_FROM_PX),
      perFrame: true,
      onMove: ({ dx, dy }) =>
        setDragged(keepInside({ right: start.right - dx, bottom: start.bottom - dy }, currentSpace())),
    });
    if (hasBegun) event.stopPropagation();
  }

  return { dragged, onPointerDown };
}
