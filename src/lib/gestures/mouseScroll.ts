import { beyond } from './dragIntent';
import { isPrimaryPress, type Press, trackDrag } from './pointerDrag';

const CLICK_SLOP_PX = 4;

function onPointerDown(press: Press): void {
  const row = press.currentTarget;
  if (press.pointerType !== 'mouse' || !isPrimaryPress(press) || !(row instanceof HTMLElement)) return;
  const { scrollLeft } = row;
  trackDrag(press, {
    intent: beyond(CLICK_SLOP_PX),
    onStart() {
      // Else the row would jump from one snap position to the next.
      row.style.scrollSnapType = 'none';
    },
    onMove({ dx }) {
      row.scrollLeft = scrollLeft - dx;
    },
    onFinish() {
      row.style.scrollSnapType = '';
    },
  });
}

/** Props for a row that scrolls sideways, so that a mouse can drag it. Fingers scroll it by themselves. */
export const mouseScroll = {
  onPointerDown,
  // A mouse would otherwise drag the images and links inside, which cancels the pointer.
  onDragStart: (event: Pick<Event, 'preventDefault'>) => event.preventDefault(),
};
