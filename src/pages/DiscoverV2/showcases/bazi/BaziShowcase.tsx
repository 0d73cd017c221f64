/*
 * Shows a figure that can be pressed, dragged and released into an explosion. One mutable `bagua`
 * object is shared by the pointer handlers and two canvases: the one in the card turns it and
 * draws it at rest, the one over the whole screen moves and draws it while lifted. React state
 * only decides whether that second canvas exists.
 */
import { type PointerEvent, useState } from 'react';
import { createPortal } from 'react-dom';
import { centerOf } from '@/lib/gestures/geometry';
import { discoverHaptics } from '../../haptics';
import { ShowcaseCanvas } from '../ShowcaseCanvas';
import type { ShowcaseProps } from '../showcaseProps';
import { useShowcasePress } from '../useShowcasePress';
import { drawCard, drawLifted, PALETTE } from './drawBagua';
import { createBagua, releaseBagua, stepLifted, turnBagua } from './model/bagua';
import './BaziShowcase.css';

const LAYER = { palette: PALETTE, maxPixelRatio: 2 };

export default function BaziShowcase({ active }: ShowcaseProps) {
  // Created once per mount and changed in place; the next frame picks up the changes without a
  // render.
  const [bagua] = useState(createBagua);
  // Set while anything moves above the card.
  const [overlayHost, setOverlayHost] = useState<Element | null>(null);
  const beginPress = useShowcasePress();

  function onPointerDown(event: PointerEvent): void {
    const target = event.currentTarget;
    // The figure may be caught while it glides home, so the drag adds to the offset it has at that
    // moment. Caught at x = 40 and moved by 10, it is at 50.
    const { x, y } = bagua.dragOffset;
    beginPress(event, {
      onStart() {
        bagua.liftCenter = centerOf(target);
        bagua.isCharging = true;
        discoverHaptics.medium();
        setOverlayHost(target.closest('.dv2-app-shell') ?? document.body);
      },
      onMove({ dx, dy }) {
        bagua.dragOffset = { x: x + dx, y: y + dy };
      },
      onEnd: () => discoverHaptics[releaseBagua(bagua) ? 'heavy' : 'light'](),
      onCancel() {
        // The charge isn't spent here: `stepLifted` drains it and brings the figure home without
        // an explosion.
        bagua.isCharging = false;
      },
    });
  }

  return (
    <>
      <div className="dv2-m4-dial" />
      <ShowcaseCanvas
        {...LAYER}
        extent="card"
        maxDeltaMs={50}
        animate={active}
        draw={(frame) => {
          // The only place where the figure turns. It goes on while the figure is lifted, and the
          // overlay draws the same angles.
          turnBagua(bagua, frame.deltaMs);
          drawCard(frame, bagua);
        }}
      />
      <div className="dv2-touch dv2-m4-touch" onPointerDown={onPointerDown} />
      {overlayHost &&
        active &&
        createPortal(
          <ShowcaseCanvas
            {...LAYER}
            extent="screen"
            className="dv2-m4-overlay"
            maxDeltaMs={100}
            draw={(frame) => {
              // Once nothing is left above the card, the overlay removes itself.
              if (stepLifted(bagua, frame.deltaMs)) drawLifted(frame, bagua);
              else setOverlayHost(null);
            }}
          />,
          overlayHost,
        )}
    </>
  );
}
