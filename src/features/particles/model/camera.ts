import type { Size } from '@/lib/gestures/geometry';
import { clamp } from '@/lib/numbers';

/** Controls the view from outside, frame by frame. */
export interface CameraPose {
  /** Horizontal shift of the view. */
  x: number;
  /** Additional vertical shift. */
  y: number;
  /** Pitch and yaw in radians. */
  rx: number;
  ry: number;
  /** The distance before the scaling for the viewport. */
  distance: number;
}

export const FIELD_OF_VIEW_DEG = 45;

const MIN_DISTANCE = 5;
const MAX_DISTANCE = 35;
/** Looks are designed for a square stage with this side length. */
const REFERENCE_SIDE_PX = 800;

export const clampDistance = (distance: number): number => clamp(distance, MIN_DISTANCE, MAX_DISTANCE);

/** Factors for the sprite size and the camera distance that adapt a look to the size of the stage. */
export function viewportScales({ width, height }: Size, isCompensated: boolean) {
  if (!isCompensated) return { viewportPointScale: 1, viewportDistanceScale: 1 };
  return {
    viewportPointScale: Math.min(width, height) / REFERENCE_SIDE_PX,
    viewportDistanceScale: Math.sqrt(width * height) / REFERENCE_SIDE_PX,
  };
}

/** The height alone determines how large the camera shows an image, so sprites that follow it keep its brightness. */
export const spriteScale = ({ height }: Size): number => height / REFERENCE_SIDE_PX;

const PHONE_MAX_WIDTH_PX = 480;
const PHONE_CHROME = { topBarPx: 33, stageOverhangPx: 76 };
const WIDE_CHROME = { topBarPx: 44, stageOverhangPx: 84 };

/** By how many world units the view must rise to be centred between the top bar and a panel's top edge. */
export function liftAbovePanel(screen: Size, panelTopPx: number | undefined, cameraDistance: number): number {
  const { topBarPx, stageOverhangPx } = screen.width <= PHONE_MAX_WIDTH_PX ? PHONE_CHROME : WIDE_CHROME;
  const middlePx = screen.height / 2;
  const topPx =
    panelTopPx !== undefined && panelTopPx > 0 && panelTopPx < screen.height ? panelTopPx : middlePx;
  const unitsPerPx = (cameraDistance * Math.tan((FIELD_OF_VIEW_DEG / 2) * (Math.PI / 180))) / middlePx;
  return (middlePx - stageOverhangPx - (topBarPx + topPx) / 2) * unitsPerPx;
}
