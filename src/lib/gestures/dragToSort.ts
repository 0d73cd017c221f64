import { isPrimaryPress, type Press, trackDrag } from './pointerDrag';

const START_PX = 6;

function createGhost(item: HTMLElement): HTMLElement {
  const ghost = item.cloneNode(true) as HTMLElement;
  const { left, top, width } = item.getBoundingClientRect();
  Object.assign(ghost.style, { position: 'fixed', left: `${left}px`, top: `${top}px`, width: `${width}px` });
  ghost.classList.add('is-ghost');
  ghost.inert = true;
  // A cloned canvas is blank.
  const copies = ghost.querySelectorAll('canvas');
  item.querySelectorAll('canvas').forEach((canvas, index) => {
    copies[index]?.getContext('2d')?.drawImage(canvas, 0, 0);
  });
  return ghost;
}

/**
 * Drags a copy of a vertical list's item onto one of its siblings, and reports that sibling's `data-id`. The
 * classes `is-dragged`, `is-ghost` and `is-drop-target` mark the three. Returns a function that cancels the
 * drag.
 */
export function dragToSort(press: Press, item: HTMLElement, onDrop: (targetId: string) => void): () => void {
  if (!isPrimaryPress(press)) return () => {};
  const siblings = [...(item.parentElement?.children ?? [])].filter((sibling) => sibling !== item);
  let ghost: HTMLElement | undefined;

  const targetAt = (y: number) =>
    siblings.find((sibling) => {
      const { top, bottom } = sibling.getBoundingClientRect();
      return y >= top && y <= bottom;
    });

  function markTarget(target?: Element): void {
    for (const sibling of siblings) sibling.classList.toggle('is-drop-target', sibling === target);
  }

  return trackDrag(press, {
    intent: ({ dy }) => (Math.abs(dy) >= START_PX ? 'start' : 'wait'),
    onStart() {
      ghost = createGhost(item);
      item.parentElement?.append(ghost);
      item.classList.add('is-dragged');
    },
    onMove({ y, dy }) {
      ghost?.style.setProperty('transform', `translateY(${dy}px)`);
      markTarget(targetAt(y));
    },
    onEnd({ y }) {
      const targetId = targetAt(y)?.getAttribute('data-id');
      if (targetId) onDrop(targetId);
    },
    onFinish() {
      ghost?.remove();
      item.classList.remove('is-dragged');
      markTarget();
    },
  });
}
