import type { Point } from './geometry';

/** Where the pointer is, and how far it has moved since the press. */
export interface Drag extends Point {
  dx: number;
  dy: number;
  pointerType: string;
}

/** Decides what a press becomes. Called at the press and after every move, until the result isn't "wait". */
export type DragIntent = (drag: Drag) => 'start' | 'wait' | 'abort';

export const atOnce: DragIntent = () => 'start';

/** Starts once the pointer has moved more than `px` in any direction. */
export const beyond =
  (px: number): DragIntent =>
  ({ dx, dy }) =>
    Math.hypot(dx, dy) > px ? 'start' : 'wait';

/** For a long press: moving more than `px` before it fires is a scroll. */
export const holdWithin =
  (px: number): DragIntent =>
  ({ dx, dy }) =>
    Math.hypot(dx, dy) > px ? 'abort' : 'wait';

export interface HorizontalIntent {
  /** Sideways distance from which the drag starts. */
  startPx: number;
  /** Vertical distance from which a mostly vertical move is left to the page's scrolling. */
  abortPx?: number;
  /** How many times the vertical distance the sideways one must exceed. */
  dominance?: number;
}

/** For controls in a scrolling page: a mouse drags at once, a finger only when it clearly moves sideways. */
export const horizontal =
  ({ startPx, abortPx = startPx, dominance = 1 }: HorizontalIntent): DragIntent =>
  ({ dx, dy, pointerType }) => {
    if (pointerType === 'mouse') return 'start';
    const [across, down] = [Math.abs(dx), Math.abs(dy)];
    if (down >= abortPx && down > across) return 'abort';
    return across >= startPx && across > down * dominance ? 'start' : 'wait';
  };
