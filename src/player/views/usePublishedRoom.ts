import { useLayoutEffect } from 'react';
import { BAR_HEIGHT, clampLift } from '../model/placement';
import type { Placement } from './placement/usePlacement';

/** The top of the highest corner button. A bar that was dragged above it covers none of them. */
const CORNER_HEIGHT_PX = 114;

/**
 * Buttons that float in the corners make room for a bar at the bottom: they move up by `--player-room`. The panel
 * keeps that of the bar, because a change makes the browser calculate the styles of the whole page.
 */
export function usePublishedRoom(isOpen: boolean, { lift, screen }: Placement): void {
  const { offset } = clampLift(lift, 'bar', BAR_HEIGHT, screen);
  const room = isOpen && offset < CORNER_HEIGHT_PX ? offset + BAR_HEIGHT : 0;
  useLayoutEffect(() => {
    const { style } = document.documentElement;
    style.setProperty('--player-room', `${room}px`);
    return () => void style.removeProperty('--player-room');
  }, [room]);
}
