import { useLayoutEffect } from 'react';
import { BAR_HEIGHT } from '../../model/placement';

/** A bar that was dragged higher stands above the buttons in the corners. */
const HIGHEST_REST_PX = BAR_HEIGHT;

/** Buttons that float in the corners make room for a bar at the bottom: they stand higher by `--player-room`. */
export function usePublishedRoom(liftPx: number): void {
  const room = liftPx < HIGHEST_REST_PX ? liftPx + BAR_HEIGHT : 0;
  useLayoutEffect(() => {
    const { style } = document.documentElement;
    style.setProperty('--player-room', `${room}px`);
    return () => void style.removeProperty('--player-room');
  }, [room]);
}
