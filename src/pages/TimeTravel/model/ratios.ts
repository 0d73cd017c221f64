import type { Size } from '@/lib/gestures/geometry';

export const TIME_TRAVEL_RATIOS = {
  '16:9': { width: 16, height: 9 },
  '9:16': { width: 9, height: 16 },
  '1:1': { width: 1, height: 1 },
  '4:5': { width: 4, height: 5 },
};

export type Ratio = keyof typeof TIME_TRAVEL_RATIOS;

/** The largest frame of the ratio in a square of this side. */
export function frameIn(side: number, ratio: Ratio): Size {
  const { width, height } = TIME_TRAVEL_RATIOS[ratio];
  const unit = side / Math.max(width, height);
  return { width: width * unit, height: height * unit };
}
