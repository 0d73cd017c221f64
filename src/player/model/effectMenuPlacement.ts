/*
 * Computes the position and the height limit of the audio effect menu from its trigger, its
 * content and the viewport. The side is chosen first, since the height depends on the room there.
 */
import { clamp } from '@/lib/numbers';

const MARGIN_PX = 8;
const GAP_PX = 8;
const MAX_WIDTH_PX = 276;
const MIN_HEIGHT_PX = 120;

/** Centred on its trigger: above it, unless the menu doesn't fit there and there is more room below. */
export function placeAudioEffectMenu(
  trigger: Pick<DOMRect, 'left' | 'width' | 'top' | 'bottom'>,
  contentHeight: number,
  viewport: { width: number; height: number },
) {
  const width = Math.min(MAX_WIDTH_PX, viewport.width - 2 * MARGIN_PX);
  const centred = trigger.left + trigger.width / 2 - width / 2;
  const roomAbove = trigger.top - GAP_PX - MARGIN_PX;
  const roomBelow = viewport.height - trigger.bottom - GAP_PX - MARGIN_PX;
  // With 24 px above, 714 below and a content of 320, the menu opens below.
  const opensAbove = roomAbove >= Math.min(contentHeight, roomBelow);
  // The minimum may exceed the room. The clamp of `top` then keeps the menu on screen, even over
  // its trigger.
  const maxHeight = Math.max(MIN_HEIGHT_PX, Math.min(contentHeight, opensAbove ? roomAbove : roomBelow));
  const top = opensAbove ? trigger.top - GAP_PX - maxHeight : trigger.bottom + GAP_PX;
  return {
    left: clamp(centred, MARGIN_PX, viewport.width - MARGIN_PX - width),
    top: clamp(top, MARGIN_PX, viewport.height - MARGIN_PX - maxHeight),
    maxHeight,
  };
}
