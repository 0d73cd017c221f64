import { useRef, useState } from 'react';
import { useMusicPlayerControls } from '@/state/playerControls';
import {
  barOffsetsFromDot,
  clampOffsetX,
  dotPlacement,
  dotPositionFromLift,
  type Lift,
  type Position,
} from '../../model/placement';
import type { PlayerViewMode } from '../../model/playerState';
import { useScreen } from './useScreen';
import { useSheetBelow } from './useSheetBelow';

/** The bar appears under the finger that tapped the dot, so a second tap within this time is ignored. */
const CLICK_BLOCK_MS = 420;

export type Placement = ReturnType<typeof usePlacement>;

/** The positions of the views, and the changes of view that affect them. */
export function usePlacement() {
  const player = useMusicPlayerControls();
  const screen = useScreen();
  const { givesWay, openOverSheet } = useSheetBelow();
  const [storedDot, setStoredDot] = useState<Position | null>(null);
  const clicksBlockedUntil = useRef(0);

  const lift: Lift = { offset: player.liftOffset, offsetX: player.liftOffsetX };
  const dot = storedDot ? dotPlacement(storedDot, screen) : dotPositionFromLift(lift, screen);

  function setLift({ offset, offsetX }: Lift): void {
    player.setLiftOffset(offset);
    player.setLiftOffsetX(offsetX);
  }

  function placeDot(position: Position): void {
    const placed = dotPlacement(position, screen);
    setStoredDot(placed);
    setLift(placed);
  }

  function blockClicks(): void {
    clicksBlockedUntil.current = performance.now() + CLICK_BLOCK_MS;
  }

  return {
    screen,
    lift,
    dot,
    /** The player is shown as its dot, whatever its view mode is. */
    givesWay,
    setLift,
    placeDot,
    blockClicks,
    areClicksBlocked: () => performance.now() < clicksBlockedUntil.current,

    switchView(mode: PlayerViewMode): void {
      if (mode === 'dot') placeDot(dot);
      else player.setLiftOffsetX(clampOffsetX(lift.offsetX, mode === 'bar' ? 'bar' : 'panel', screen));
      player.setViewMode(mode);
    },

    expandFromDot(): void {
      blockClicks();
      setLift(barOffsetsFromDot(dot, screen));
      openOverSheet();
      // A view that had only given way to a sheet shows again as it was.
      if (player.minimized) player.restore();
    },
  };
}
