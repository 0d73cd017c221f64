import type { Rect, Size } from '@/lib/gestures/geometry';

/** Lengths are window pixels; `cardHeight` is an estimate, as the card is placed before it is drawn. */
export const MUSIC_STUDIO_GUIDE_STEPS = [
  {
    id: 'compose',
    texts: 'step_compose',
    placement: 'below',
    minSpotlight: 142,
    margin: 14,
    radius: 20,
    cardHeight: 206,
  },
  {
    id: 'cover',
    texts: 'step_cover',
    placement: 'above',
    minSpotlight: 142,
    margin: 14,
    radius: 20,
    cardHeight: 206,
  },
  {
    id: 'stem-mixer',
    texts: 'step_mixer',
    placement: 'below',
    minSpotlight: 154,
    margin: 18,
    radius: 24,
    cardHeight: 232,
  },
  {
    id: 'audio-lab',
    texts: 'step_audio',
    placement: 'above',
    minSpotlight: 154,
    margin: 16,
    radius: 24,
    cardHeight: 206,
  },
] as const;

export type GuideStep = (typeof MUSIC_STUDIO_GUIDE_STEPS)[number];

const SPOTLIGHT_INSET = 12;
const CARD = { maxWidth: 334, sideInset: 16, minTop: 58, bottomInset: 28, gapAbove: 30, gapBelow: 34 };
/** As a share of the window's height. */
const CARD_TOP_WITHOUT_TARGET = 0.46;

/** When there is no room at all, the lower bound wins. */
const keepWithin = (value: number, low: number, high: number): number => Math.max(low, Math.min(value, high));

function spotlightAround(target: Rect, step: GuideStep, viewport: Size): Rect {
  const width = Math.max(target.width + 2 * step.margin, step.minSpotlight);
  const height = Math.max(target.height + 2 * step.margin, step.minSpotlight);
  const left = target.left + (target.width - width) / 2;
  const top = target.top + (target.height - height) / 2;
  return {
    left: keepWithin(left, SPOTLIGHT_INSET, viewport.width - width - SPOTLIGHT_INSET),
    top: keepWithin(top, SPOTLIGHT_INSET, viewport.height - height - SPOTLIGHT_INSET),
    width,
    height,
  };
}

/** On the step's side of the spotlight, or on the other one where that has no room. */
function cardTopBeside(spotlight: Rect, step: GuideStep, maxTop: number): number {
  const above = spotlight.top - step.cardHeight - CARD.gapAbove;
  const below = spotlight.top + spotlight.height + CARD.gapBelow;
  if (step.placement === 'above') return above < CARD.minTop ? below : above;
  return below > maxTop ? above : below;
}

export function layOutGuide(step: GuideStep, target: Rect | null, viewport: Size) {
  const spotlight = target && spotlightAround(target, step, viewport);
  const width = Math.min(CARD.maxWidth, viewport.width - 2 * CARD.sideInset);
  const centerX = target ? target.left + target.width / 2 : viewport.width / 2;
  const maxTop = viewport.height - step.cardHeight - CARD.bottomInset;
  const top = spotlight ? cardTopBeside(spotlight, step, maxTop) : viewport.height * CARD_TOP_WITHOUT_TARGET;
  const card = {
    left: keepWithin(centerX - width / 2, CARD.sideInset, viewport.width - width - CARD.sideInset),
    top: keepWithin(top, CARD.minTop, maxTop),
    width,
  };
  return { spotlight, card };
}
