/*
 * Holds the scrub state of a slider, where null means automatic. A sideways drag or an arrow key
 * sets a position, and a timer sets it back to null once nothing holds it.
 */
import { type KeyboardEvent, type PointerEvent, useEffect, useState } from 'react';
import type { DragIntent } from '@/lib/gestures/dragIntent';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { clamp } from '@/lib/numbers';
import { discoverHaptics } from '../../haptics';

/**
 * The position without a scrub, where each scrub starts. The automatic loop's own position doesn't matter.
 */
const AUTO_POSITION = 0.42;
const RETURN_MS = 2400;
const DRAG_START_PX = 8;
const KEY_STEPS: Record<string, number> = { ArrowLeft: -0.1, ArrowRight: 0.1 };

/**
 * A tie counts as sideways: 8 px both across and down starts the drag. A mostly vertical move
 * gives it up.
 */
const sideways: DragIntent = ({ dx, dy }) => {
  const [across, down] = [Math.abs(dx), Math.abs(dy)];
  if (Math.max(across, down) < DRAG_START_PX) return 'wait';
  return down > across ? 'abort' : 'start';
};

/** A position from 0 to 1, set by drag or arrow keys. It returns to automatic when left alone. */
export function useScrub(active: boolean) {
  const [scrub, setScrub] = useState<{ position: number; isHeld: boolean } | null>(null);
  const position = scrub?.position ?? AUTO_POSITION;
  const drag = usePointerDrag();
  // Steps from the position of the render that created it. A drag keeps the function from its
  // pointerdown, so onMove must pass the whole distance: from 0.42, 60 px on a width of 300 gives
  // 0.62.
  const moveBy = (step: number, isHeld: boolean) =>
    setScrub({ position: clamp(position + step, 0, 1), isHeld });

  // Every change of `scrub` clears the old timer, so the wait counts from the last key press or
  // the release. While held, no timer runs.
  useEffect(() => {
    if (!scrub || scrub.isHeld) return;
    const timer = setTimeout(() => setScrub(null), RETURN_MS);
    return () => clearTimeout(timer);
  }, [scrub]);

  function onPointerDown(event: PointerEvent): void {
    if (!active) return;
    // Read now, since React clears currentTarget after the handler.
    const width = event.currentTarget.clientWidth;
    // Must use the updater form, since `scrub` in this closure dates from the press. Null stays
    // null.
    const letGo = () => setScrub((held) => held && { ...held, isHeld: false });
    drag.begin(event, {
      intent: sideways,
      onStart: discoverHaptics.light,
      onMove: ({ dx }) => moveBy(dx / width, true),
      onEnd: letGo,
      onCancel: letGo,
    });
  }

  function onKeyDown(event: KeyboardEvent): void {
    const step = KEY_STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    discoverHaptics.light();
    moveBy(step, false);
  }

  return { position, isAuto: scrub === null, handlers: { onPointerDown, onKeyDown } };
}
