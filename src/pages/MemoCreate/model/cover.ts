import type { Size } from '@/lib/gestures/geometry';
import { clamp } from '@/lib/numbers';

const PHONE_MAX_WIDTH_PX = 480;
/** How far the page draws the stage above the top of the screen. */
const STAGE_OVERHANG_PX = { phone: 76, wide: 84 };
const SIDE_SHARE = 0.65;
const MIN_SIDE_PX = 64;
const MAX_OUTPUT_PX = 1280;

/** The square part of the stage's drawing buffer that becomes the cover, and the size of that cover. */
export function coverSquare({ width, height }: Size, viewportWidth: number, pixelRatio: number) {
  const overhang = viewportWidth <= PHONE_MAX_WIDTH_PX ? STAGE_OVERHANG_PX.phone : STAGE_OVERHANG_PX.wide;
  const top = overhang * pixelRatio;
  const visibleSide = Math.min(width, height - top);
  const side = Math.max(MIN_SIDE_PX, Math.round(visibleSide * SIDE_SHARE));
  const centred = (length: number, least: number) =>
    clamp(Math.round((length - side) / 2), least, length - side);
  return {
    x: centred(width, 0),
    y: centred(height, top),
    side,
    output: Math.min(visibleSide, MAX_OUTPUT_PX),
  };
}
