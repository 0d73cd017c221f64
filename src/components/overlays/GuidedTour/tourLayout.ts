import type { Rect, Size } from '@/lib/gestures/geometry';

/** All lengths are pixels of the window. */
export interface TourStep {
  /** The `data-guide` value of the elements that the step points at. */
  anchor: string;
  /** "below" and "above" change sides when there is no room; "middle" always stays below. */
  placement: 'above' | 'below' | 'middle';
  minSpotlight: number;
  margin: number;
  radius: number;
  /**
   * For small targets in a corner: the spotlight stays centred on them, even if it extends beyond the edge.
   */
  mayOverhang?: boolean;
  cardWidth: number;
  /** An estimate, because the card is positioned before it is rendered. */
  cardHeight: number;
  cardMinTop: number;
  cardBottomInset: number;
  gapAbove: number;
  gapBelow: number;
  /** The card's top when there is no target, as a fraction of the window's height. */
  topWithoutTarget: number;
}

const SPOTLIGHT_INSET = 12;
const CARD_SIDE_INSET = 16;

/** When the range is empty, the lower bound wins. */
const keepWithin = (value: number, low: number, high: number): number => Math.max(low, Math.min(value, high));

function spotlightAround(target: Rect, step: TourStep, viewport: Size): Rect {
  const width = Math.max(target.width + 2 * step.margin, step.minSpotlight);
  const height = Math.max(target.height + 2 * step.margin, step.minSpotlight);
  const inside = (start: number, end: number) =>
    keepWithin(start, SPOTLIGHT_INSET, step.mayOverhang ? Infinity : end - SPOTLIGHT_INSET);
  return {
    left: inside(target.left + (target.width - width) / 2, viewport.width - width),
    top: inside(target.top + (target.height - height) / 2, viewport.height - height),
    width,
    height,
  };
}

function cardTopBeside(spotlight: Rect, step: TourStep, maxTop: number): number {
  const above = spotlight.top - step.cardHeight - step.gapAbove;
  const below = spotlight.top + spotlight.height + step.gapBelow;
  if (step.placement === 'above') return above < step.cardMinTop ? below : above;
  return step.placement === 'below' && below > maxTop ? above : below;
}

export function layOutTour(step: TourStep, target: Rect | null, viewport: Size) {
  const spotlight = target && spotlightAround(target, step, viewport);
  const width = Math.min(step.cardWidth, viewport.width - 2 * CARD_SIDE_INSET);
  const centerX = target ? target.left + target.width / 2 : viewport.width / 2;
  const maxTop = viewport.height - step.cardHeight - step.cardBottomInset;
  const top = spotlight ? cardTopBeside(spotlight, step, maxTop) : viewport.height * step.topWithoutTarget;
  const card = {
    left: keepWithin(centerX - width / 2, CARD_SIDE_INSET, viewport.width - width - CARD_SIDE_INSET),
    top: keepWithin(top, step.cardMinTop, maxTop),
    width,
  };
  return { spotlight, card };
}
