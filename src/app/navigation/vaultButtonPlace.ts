import type { CSSProperties } from 'react';
import { clamp } from '@/lib/numbers';

/** Distances of the button from the window's right and bottom edges. */
export interface Offsets {
  right: number;
  bottom: number;
}

export interface Space {
  width: number;
  height: number;
  /** The part of the height that the bottom navigation takes. */
  navHeight: number;
}

const MARGIN = 8;
const BUTTON_SIZE = 48;
const DEFAULT_BOTTOM = 60;

const floatingVaultDefaultRight = (path: string): number =>
  path === '/discover-v2' || path === '/inspiration' ? 16 : 8;

/** Keeps the button on the screen and above the navigation. */
export function keepInside({ right, bottom }: Offsets, { width, height, navHeight }: Space): Offsets {
  const highest = height - BUTTON_SIZE - MARGIN;
  const lowest = Math.min(highest, navHeight + MARGIN);
  return {
    right: clamp(right, MARGIN, width - BUTTON_SIZE - MARGIN),
    bottom: clamp(bottom, lowest, highest),
  };
}

/** The button's position. If it is off the screen after a rotation, the button moves to the edge. */
export function vaultButtonStyle(dragged: Offsets | null, path: string): CSSProperties {
  const { right, bottom } = dragged ?? { right: floatingVaultDefaultRight(path), bottom: DEFAULT_BOTTOM };
  const farthest = `calc(100% - ${BUTTON_SIZE + MARGIN}px)`;
  return {
    right: `min(${right}px, ${farthest})`,
    bottom: `max(min(${bottom}px, ${farthest}), calc(var(--bottom-nav-height, 0px) + var(--player-room) + ${MARGIN}px))`,
  };
}
