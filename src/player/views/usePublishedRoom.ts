import { useLayoutEffect } from 'react';
import { BAR_HEIGHT } from '../../model/placement';

/** The top of the highest corner button. A bar that was dragged above it covers none of them. */
const CORNER_HEIGHT_PX = 114;

/** Buttons that float in the corners make room for a bar at the bottom: they move up by `--player-room`. */
export function usePublishedRoom(liftPx: number): void {
  const room = liftPx < CORNER_HEIGHT_PX ? liftPx + BAR_HEIGHT : 0;
  useLayoutEffect(() => {
    const { style } = document.documentElement;
    style.setProperty('--player-room', `${room}px`);
    return () => void style.removeProperty('--player-room');
  }, [room]);
}
