/*
 * Lets the user resize the candidate area by dragging or with the arrow keys. Both ways start from
 * the measured height, clamp the result and report it through onResize; no height is stored here.
 */
import type { KeyboardEvent, PointerEvent, RefObject } from 'react';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { clamp } from '@/lib/numbers';

const CANDIDATE_MIN_HEIGHT = 176;
const CANDIDATE_MAX_HEIGHT = 720;
/** The part of the window that is reserved for the header and the tabs. */
const RESERVED_PX = 160;
const KEY_STEP_PX = 32;
const KEY_DIRECTIONS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };

/**
 * The window lowers the maximum, but never below the minimum: an inner height of 700 allows 540,
 * and one of 300 still allows 176.
 */
function clampCandidateHeight(heightPx: number): number {
  const max = clamp(window.innerHeight - RESERVED_PX, CANDIDATE_MIN_HEIGHT, CANDIDATE_MAX_HEIGHT);
  return clamp(Math.round(heightPx), CANDIDATE_MIN_HEIGHT, max);
}

interface ResizeHandleProps {
  label: string;
  area: RefObject<HTMLElement | null>;
  onResize: (heightPx: number) => void;
}

/** The lower edge of the candidate area, which can be moved with the pointer and the arrow keys. */
export function ResizeHandle({ label, area, onResize }: ResizeHandleProps) {
  const drag = usePointerDrag();
  const currentHeight = () => area.current?.offsetHeight ?? CANDIDATE_MIN_HEIGHT;

  function onPointerDown(event: PointerEvent): void {
    // Read once per drag, so that each move adds dy to the same starting height and not to one
    // already resized.
    const startHeight = currentHeight();
    const resize = ({ dy }: { dy: number }) => onResize(clampCandidateHeight(startHeight + dy));
    drag.begin(event, { perFrame: true, swallowClick: false, onStart: resize, onMove: resize });
  }

  function onKeyDown(event: KeyboardEvent): void {
    const direction = KEY_DIRECTIONS[event.key];
    if (!direction) return;
    // Keeps the arrow keys from scrolling as well; other keys have returned before this.
    event.preventDefault();
    // With Shift, ArrowDown goes from 300 to 364 if the window allows it.
    onResize(clampCandidateHeight(currentHeight() + direction * KEY_STEP_PX * (event.shiftKey ? 2 : 1)));
  }

  return (
    <button
      type="button"
      className="publish-resize-handle"
      aria-label={label}
      title={label}
      onPointerDown={onPointerDown}
      onKeyDown={onKeyDown}
    />
  );
}
