import { clamp } from '@/lib/numbers';

/** The positions of the floating views. All lengths are CSS pixels. */

export type FloatingView = 'dot' | 'bar' | 'panel';

export interface Screen {
  width: number;
  height: number;
  safeTop: number;
  safeBottom: number;
  /** The height of the bottom navigation; 0 while it is hidden. */
  navHeight: number;
  /** From the top of the page's own bottom bar to the screen's bottom edge; 0 without such a bar. */
  pageBarHeight: number;
}

/** How far a view is moved up and to the right from its default position. */
export interface Lift {
  offset: number;
  offsetX: number;
}

export interface Position {
  left: number;
  top: number;
}

const DOT_SIZE = 44;
export const BAR_HEIGHT = 56;
export const DEFAULT_PANEL_HEIGHT = 380;

const MARGIN = 8;
const PAGE_BAR_GAP = 4;
/** The height of the area in which pages have their back button. */
const PAGE_HEADER_HEIGHT = 46;
const DOT_ANCHOR = 14;
const MAX_BAR_WIDTH = 420;
const MAX_PANEL_WIDTH = 392;
const PANEL_INSET = 14;
const MIN_PANEL_HEIGHT = 200;
const LEAST_MAX_PANEL_HEIGHT = 220;

/** With the same lift, the dot and the bar have the same vertical centre. */
const RISE: Record<FloatingView, number> = { bar: 0, dot: (BAR_HEIGHT - DOT_SIZE) / 2, panel: MARGIN };

const topLine = (screen: Screen): number => screen.safeTop + MARGIN;

export function nominalViewWidth(view: FloatingView, { width }: Screen): number {
  if (view === 'dot') return DOT_SIZE;
  return view === 'bar' ? Math.min(width, MAX_BAR_WIDTH) : clamp(width - 2 * PANEL_INSET, 0, MAX_PANEL_WIDTH);
}

/** The distance from the view's bottom edge to the screen's. */
export function bottomOffset(view: FloatingView, { navHeight, safeBottom }: Screen, lift = 0): number {
  return Math.max(navHeight, safeBottom > 0 ? safeBottom + MARGIN : 0) + RISE[view] + lift;
}

const maxLiftOffset = (view: FloatingView, height: number, screen: Screen): number =>
  Math.max(0, screen.height - height - bottomOffset(view, screen) - topLine(screen));

/**
 * A page's bottom bar pushes the views up without changing the stored lift, so they come back down when it
 * goes. Even a tall sheet never pushes them onto the page's header.
 */
function minLiftOffset(screen: Screen): number {
  if (screen.pageBarHeight <= 0) return 0;
  const belowHeader = screen.height - screen.safeTop - PAGE_HEADER_HEIGHT - BAR_HEIGHT;
  const bottom = Math.min(screen.pageBarHeight + PAGE_BAR_GAP, belowHeader);
  return Math.max(0, bottom - bottomOffset('bar', screen));
}

const anchorLeft = (view: FloatingView, screen: Screen): number =>
  view === 'dot' ? DOT_ANCHOR : (screen.width - nominalViewWidth(view, screen)) / 2;

export function clampOffsetX(offsetX: number, view: FloatingView, screen: Screen): number {
  const anchor = anchorLeft(view, screen);
  const margin = Math.min(MARGIN, anchor);
  const minX = margin - anchor;
  const maxX = Math.max(minX, screen.width - nominalViewWidth(view, screen) - margin - anchor);
  return clamp(offsetX, minX, maxX);
}

/** All views share one lift, which may be outside the range of the current view. */
export const clampLift = (lift: Lift, view: FloatingView, height: number, screen: Screen): Lift => ({
  offset: clamp(lift.offset, minLiftOffset(screen), maxLiftOffset(view, height, screen)),
  offsetX: clampOffsetX(lift.offsetX, view, screen),
});

/** The on-screen position for the dot that is nearest to `wanted`, and the lift that corresponds to it. */
export function dotPlacement(wanted: Position, screen: Screen): Position & Lift {
  const restingTop = screen.height - DOT_SIZE - bottomOffset('dot', screen);
  const left = clamp(wanted.left, MARGIN, Math.max(MARGIN, screen.width - DOT_SIZE - MARGIN));
  const lowestTop = Math.max(topLine(screen), restingTop - minLiftOffset(screen));
  const top = clamp(wanted.top, topLine(screen), lowestTop);
  const lift = { offset: restingTop - top, offsetX: left - DOT_ANCHOR };
  return { left, top, ...clampLift(lift, 'dot', DOT_SIZE, screen) };
}

export const dotPositionFromLift = ({ offset, offsetX }: Lift, screen: Screen): Position & Lift =>
  dotPlacement(
    { left: DOT_ANCHOR + offsetX, top: screen.height - DOT_SIZE - bottomOffset('dot', screen, offset) },
    screen,
  );

/** Centres the bar on the dot, as far as the screen allows. */
export function barOffsetsFromDot(dot: Position, screen: Screen): Lift {
  const barBottom = screen.height - (dot.top + DOT_SIZE / 2 + BAR_HEIGHT / 2);
  const centred = {
    offset: barBottom - bottomOffset('bar', screen),
    offsetX: dot.left + DOT_SIZE / 2 - screen.width / 2,
  };
  return clampLift(centred, 'bar', BAR_HEIGHT, screen);
}

export function panelHeightRange(lift: Lift, height: number, screen: Screen): { min: number; max: number } {
  const bottom = bottomOffset('panel', screen, clampLift(lift, 'panel', height, screen).offset);
  const room = screen.height - bottom - topLine(screen);
  return { min: MIN_PANEL_HEIGHT, max: Math.max(LEAST_MAX_PANEL_HEIGHT, room) };
}

/** The lift that keeps the player's bottom edge in place when the navigation appears or disappears. */
export const liftAfterNavChange = (offset: number, screen: Screen, formerNavHeight: number): number =>
  Math.max(
    0,
    bottomOffset('bar', { ...screen, navHeight: formerNavHeight }, offset) - bottomOffset('bar', screen),
  );
