/*
 * Computes where the spotlight and the text card of a guide step go. `guideLayout` widens the
 * target to a spotlight, puts the card above or below it and then keeps the card within the
 * screen. Without a target there is no spotlight, and the card starts halfway down the screen.
 */
import type { Rect, Size } from '@/lib/gestures/geometry';
import { clamp } from '@/lib/numbers';

/** In px. */
const SMALL_TARGET = { placement: 'top', minSpotlight: 92, margin: 10, radius: 20, cardWidth: 306 } as const;

/** Each step points at the elements whose `data-guide` is "memo-" and its id. */
export const MEMO_GUIDE_STEPS = [
  { ...SMALL_TARGET, id: 'upload', placement: 'middle', minSpotlight: 180, margin: 14 },
  { ...SMALL_TARGET, id: 'params', cardWidth: 324 },
  { ...SMALL_TARGET, id: 'capture', margin: 18, radius: 48 },
  { ...SMALL_TARGET, id: 'vault' },
] as const;

export type GuideStep = (typeof MEMO_GUIDE_STEPS)[number];

const SPOTLIGHT_INSET_PX = 12;
const CARD_INSET_PX = 16;
const CARD_MIN_TOP_PX = 68;
/** The height that is kept free for the card. */
const CARD_ROOM_PX = 250;
const GAP_ABOVE_PX = 36;
const GAP_BELOW_PX = 56;

/**
 * The spotlight is centred on the target, also when the minimum size applies. With the "params"
 * step, a target 20 wide at 100 gets a width of 92 and starts at 64; at 0 it would start at -36
 * and is moved to 12.
 */
function spotlightOn(target: Rect, { margin, minSpotlight }: GuideStep): Rect {
  const width = Math.max(target.width + 2 * margin, minSpotlight);
  const height = Math.max(target.height + 2 * margin, minSpotlight);
  return {
    left: Math.max(SPOTLIGHT_INSET_PX, target.left + (target.width - width) / 2),
    top: Math.max(SPOTLIGHT_INSET_PX, target.top + (target.height - height) / 2),
    width,
    height,
  };
}

/**
 * A card above needs its own room and the gap: a spotlight at 682 puts it at 682 - 250 - 36 = 396.
 * One at 12 with a height of 92 leaves no room, so the card goes below, to 12 + 92 + 56 = 160. A
 * step placed in the "middle" also gets its card below.
 */
function cardTopBeside(spotlight: Rect, { placement }: GuideStep): number {
  const above = spotlight.top - CARD_ROOM_PX - GAP_ABOVE_PX;
  return placement === 'top' && above >= CARD_MIN_TOP_PX
    ? above
    : spotlight.top + spotlight.height + GAP_BELOW_PX;
}

export function guideLayout(step: GuideStep, target: Rect | null, screen: Size) {
  const spotlight = target && spotlightOn(target, step);
  const width = Math.min(step.cardWidth, screen.width - 2 * CARD_INSET_PX);
  const centerX = target ? target.left + target.width / 2 : screen.width / 2;
  const left = clamp(centerX - width / 2, CARD_INSET_PX, screen.width - width - CARD_INSET_PX);
  const wantedTop = spotlight ? cardTopBeside(spotlight, step) : screen.height / 2;
  // The upper limit leaves the card's room free at the bottom: on a screen 800 high, the card
  // starts at 550 at the latest.
  const top = clamp(wantedTop, CARD_MIN_TOP_PX, screen.height - CARD_ROOM_PX);
  return { spotlight, card: { left, top, width } };
}
