import { type PointerEvent as ReactPointerEvent, useEffect, useRef, useState } from 'react';
import { keepInside, type Offsets, type Space } from './vaultButtonPlace';

const DRAG_FROM_PX = 10;
/** The click that ends a drag comes within this time. */
const SWALLOW_CLICK_MS = 200;

function currentSpace(): Space {
  const nav = document.querySelector('.bottom-nav-fixed .bottom-nav, .dv2-nav-wrap');
  const published = getComputedStyle(document.documentElement).getPropertyValue('--bottom-nav-height');
  return {
    width: window.innerWidth,
    height: window.innerHeight,
    navHeight: Math.max(nav?.getBoundingClientRect().height ?? 0, Number.parseFloat(published) || 0),
  };
}

/** From the styles and not from its box, which grows and shrinks under the pointer. */
function offsetsOf(button: HTMLElement): Offsets {
  const { right, bottom } = getComputedStyle(button);
  return { right: Number.parseFloat(right), bottom: Number.parseFloat(bottom) };
}

/** Lets the button be dragged. `dragged` is null until that has happened. */
export function useVaultButtonDrag() {
  const [dragged, setDragged] = useState<Offsets | null>(null);
  const endGesture = useRef<(() => void) | null>(null);
  const swallowsClick = useRef(false);

  useEffect(() => () => endGesture.current?.(), []);

  function onPointerDown(event: ReactPointerEvent<HTMLButtonElement>): void {
    if (event.pointerType === 'mouse' && event.button !== 0) return;
    event.stopPropagation();
    if (endGesture.current) return;

    const button = event.currentTarget;
    const { pointerId, clientX, clientY } = event;
    const start = offsetsOf(button);
    let place: Offsets | null = null;
    let frame = 0;
    button.setPointerCapture(pointerId);

    const move = (next: PointerEvent) => {
      if (next.pointerId !== pointerId) return;
      const x = next.clientX - clientX;
      const y = next.clientY - clientY;
      if (!place && Math.hypot(x, y) <= DRAG_FROM_PX) return;
      place = keepInside({ right: start.right - x, bottom: start.bottom - y }, currentSpace());
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => setDragged(place));
    };
    const end = () => {
      endGesture.current = null;
      cancelAnimationFrame(frame);
      window.removeEventListener('pointermove', move);
      window.removeEventListener('pointerup', finish);
      window.removeEventListener('pointercancel', finish);
      if (button.hasPointerCapture(pointerId)) button.releasePointerCapture(pointerId);
    };
    const finish = (last: PointerEvent) => {
      if (last.pointerId !== pointerId) return;
      end();
      swallowsClick.current = place !== null;
      if (!place) return;
      setDragged(place);
      setTimeout(() => {
        swallowsClick.current = false;
      }, SWALLOW_CLICK_MS);
    };

    endGesture.current = end;
    window.addEventListener('pointermove', move);
    window.addEventListener('pointerup', finish);
    window.addEventListener('pointercancel', finish);
  }

  return { dragged, onPointerDown, swallowsClick };
}
