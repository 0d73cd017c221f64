/*
 * Shows waves on the card and, during a press, a fan of branches on a canvas over the whole
 * screen. The pointer handlers and both draw callbacks share one mutable state object, which
 * changes without a render; React state covers just the overlay and the caption. A long enough
 * hold commits a branch on release, and the overlay stays until that commit has run out.
 */
import { type PointerEvent, useState } from 'react';
import { createPortal } from 'react-dom';
import { type Point, pointOf, relativeTo } from '@/lib/gestures/geometry';
import { randomBetween } from '@/lib/numbers';
import { useToast } from '@/lib/react/useToast';
import { ShowcaseCanvas } from '../ShowcaseCanvas';
import type { ShowcaseProps } from '../showcaseProps';
import { useShowcasePress } from '../useShowcasePress';
import { drawFan, drawWaves, PALETTE } from './drawTrajectories';
import { createTrajectories, openFan, releaseFan, stepFan, stepWaves } from './model/trajectories';
import './SimulatorShowcase.css';

const LAYER = { palette: PALETTE, maxPixelRatio: 2, maxDeltaMs: 50 };
const CAPTION_MS = 1800;
const FIRST_YEAR = 2027;
const YEAR_COUNT = 16;

export default function SimulatorShowcase({ active }: ShowcaseProps) {
  const [state] = useState(createTrajectories);
  const [isFanned, setFanned] = useState(false);
  const { toast: caption, show: showCaption } = useToast(CAPTION_MS);
  const beginPress = useShowcasePress();

  function release(stage: Element, point: Point): void {
    // The overlay is portalled to the body, so this finds the canvas of the waves. Its own x is
    // needed to line the new ripple up with the branch.
    const { x } = relativeTo(stage.querySelector('canvas')!, point);
    if (!releaseFan(state, x)) return;
    showCaption(`trajectory altered · ${FIRST_YEAR + Math.floor(randomBetween(0, YEAR_COUNT))}`);
  }

  function onPointerDown(event: PointerEvent): void {
    // The fan outlives the press by the 850 ms of its commit, and a new press in that time is
    // ignored.
    if (state.fan) return;
    const stage = event.currentTarget;
    // Made now but kept out of the state until the gesture starts, so a swipe that only scrolls
    // does not stop the waves.
    const fan = openFan(pointOf(event));
    beginPress(event, {
      onStart() {
        state.fan = fan;
        setFanned(true);
      },
      onMove({ x, y }) {
        fan.origin = { x, y };
      },
      onEnd: (point) => release(stage, point),
      onCancel() {
        // The overlay then closes itself: its next frame finds no fan and resets `isFanned`.
        state.fan = null;
      },
    });
  }

  return (
    <div className="dv2-touch dv2-m3" aria-hidden="true" onPointerDown={onPointerDown}>
      <ShowcaseCanvas
        {...LAYER}
        extent="card"
        className="dv2-m3-waves"
        animate={active}
        draw={(frame) => {
          stepWaves(state, frame.deltaMs);
          drawWaves(frame, state);
        }}
      />
      {caption && (
        <p key={caption.id} className="dv2-m3-caption">
          {caption.message}
        </p>
      )}
      {isFanned &&
        active &&
        createPortal(
          <ShowcaseCanvas
            {...LAYER}
            extent="screen"
            className="dv2-m3-overlay"
            draw={(frame) => {
              stepFan(state, frame.deltaMs);
              if (state.fan) drawFan(frame, state.fan, state.clockSeconds);
              else setFanned(false);
            }}
          />,
          document.body,
        )}
    </div>
  );
}
