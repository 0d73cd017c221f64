import type { Size } from '@/lib/gestures/geometry';

/** Everything on the stage is placed in its pixels. */
export const STAGE: Size = { width: 402, height: 874 };

const KEYBOARD = { maxWidthChangePx: 10, minHeightLossPx: 50 };

/** The scale at which the stage covers a screen. */
export function stageScale(width: number, height: number): number {
  const isMeasured = [width, height].every((length) => Number.isFinite(length) && length > 0);
  return isMeasured ? Math.max(width / STAGE.width, height / STAGE.height) : 1;
}

export const isKeyboardOpening = (before: Size, after: Size): boolean =>
  Math.abs(after.width - before.width) < KEYBOARD.maxWidthChangePx &&
  before.height - after.height > KEYBOARD.minHeightLossPx;
