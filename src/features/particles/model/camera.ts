import type { Size } from '@/lib/gestures/geometry';
import { clamp } from '@/lib/numbers';

/** Drives the view from outside, frame by frame. */
export interface CameraPose {
  /** Sideways shift of the view. */
  x: number;
  /** Extra lift. */
  y: number;
  /** Pitch and yaw in radians. */
  rx: number;
  ry: number;
  /** Before the viewport's distance scale. */
  distance: number;
}

export const FIELD_OF_VIEW_DEG = 45;

const MIN_DISTANCE = 5;
const MAX_DISTANCE = 35;
/** Looks are designed on a square stage of this side. */
const REFERENCE_SIDE_PX = 800;

export const clampDistance = (distance: number): number => clamp(distance, MIN_DISTANCE, MAX_DISTANCE);

/** The factors for sprite size and camera distance that make a look fit a stage of another size. */
export function viewportScales({ width, height }: Size, isCompensated: boolean) {
  if (!isCompensated) return { viewportPointScale: 1, viewportDistanceScale: 1 };
  return {
    viewportPointScale: Math.min(width, height) / REFERENCE_SIDE_PX,
    viewportDistanceScale: Math.sqrt(width * height) / REFERENCE_SIDE_PX,
  };
}

const PHONE_MAX_WIDTH_PX = 480;
const PHONE_CHROME = { topBarPx: 33, stageOverhangPx: 76 };
const WIDE_CHROME = { topBarPx: 44, stageOverhangPx: 84 };

/** World units by which the view rises to stay centred between the top bar and a panel's top edge. */
export function liftAbovePanel(screen: Size, panelTopPx: number | undefined, cameraDistance: number): number {
  const { topBarPx, stageOverhangPx } = screen.width <= PHONE_MAX_WIDTH_PX ? PHONE_CHROME : WIDE_CHROME;
  const middlePx = screen.height / 2;
  const topPx =
    panelTopPx !== undefined && panelTopPx > 0 && panelTopPx < screen.height ? panelTopPx : middlePx;
  const unitsPerPx = (cameraDistance * Math.tan((FIELD_OF_VIEW_DEG / 2) * (Math.PI / 180))) / middlePx;
  return (middlePx - stageOverhangPx - (topBarPx + topPx) / 2) * unitsPerPx;
}
