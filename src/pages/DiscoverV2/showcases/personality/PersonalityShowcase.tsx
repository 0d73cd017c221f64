/*
 * Writes a letter with a moving pen that sheds sparks, and lets a long enough press shatter it.
 * While idle, `draw` sets the outline's dash from the clock and throws sparks at the pen's tip. A
 * press moves the phase through charging, shattering and reforming, and effects keyed to the phase
 * and strength start and stop the shake and the shatter. During those phases `draw` leaves the
 * outline alone.
 */
import { type PointerEvent, useEffect, useRef, useState } from 'react';
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import { classNames } from '@/lib/dom/classNames';
import { centerOf, distance, pointOf } from '@/lib/gestures/geometry';
import { discoverHaptics } from '../../haptics';
import { ShowcaseCanvas } from '../ShowcaseCanvas';
import type { ShowcaseProps } from '../showcaseProps';
import { useShowcasePress } from '../useShowcasePress';
import { letterAt } from './model/letterCycle';
import { shatterStrength } from './model/scatter';
import { startShake } from './shake';
import { shatter } from './shatter';
import { drawTipSparks, stepTipSparks, type TipSpark, throwTipSparks } from './tipSparks';
import './PersonalityShowcase.css';

const BOX = { width: 180, height: 160 };
const LETTER_M =
  'M36 123V117L46 115V45L36 43V37H67L91 94L114 37H145V43L135 45V115L145 117V123H107V117L117 115V53L89 123H82L54 56V115L64 117V123Z';
const DICHOTOMIES = ['E / I', 'S / N', 'T / F', 'J / P'];
/** As a share of the container's width. */
const PRESS_RADIUS = 0.39;
/** As a share of the outline's length. */
const TANGENT_REACH = 0.005;

/** The pen's position and direction on a square canvas with this side. */
function penAt(outline: SVGPathElement, fraction: number, side: number) {
  // Measured in the drawing's own units; the `pathLength` of 1 on the element affects dashes but
  // not this.
  const length = outline.getTotalLength();
  const pointAt = (offset: number) => outline.getPointAtLength((fraction + offset) * length);
  // The direction runs from a point just behind to one just ahead, which gives a usable angle at
  // the corners too.
  const [behind, { x, y }, ahead] = [pointAt(-TANGENT_REACH), pointAt(0), pointAt(TANGENT_REACH)];
  // The 180 × 160 box is centred in the square by a shift of 10 units. With a side of 360, the
  // point (36, 43) lands at (72, 106).
  const scale = side / BOX.width;
  return {
    tip: { x: x * scale, y: (y + (BOX.width - BOX.height) / 2) * scale },
    heading: Math.atan2(ahead.y - behind.y, ahead.x - behind.x),
  };
}

export default function PersonalityShowcase({ active, moduleRef }: ShowcaseProps) {
  const container = useRef<HTMLDivElement>(null);
  const outline = useRef<SVGPathElement>(null);
  const sparks = useRef<TipSpark[]>([]);
  const [phase, setPhase] = useState<'charging' | 'shattering' | 'reforming' | null>(null);
  // Kept apart from the phase so that the change to `reforming` doesn't rerun the effect below and
  // cut the shatter short.
  const [strength, setStrength] = useState<number | null>(null);
  const beginPress = useShowcasePress();

  useEffect(() => {
    if (!phase) return;
    const card = moduleRef.current;
    card?.classList.add(phase);
    // Runs before the next phase's class is added, so the card carries one of them at a time.
    return () => card?.classList.remove(phase);
  }, [phase, moduleRef]);

  useEffect(() => {
    if (phase !== 'charging') return;
    // Takes all spans in the container, so a span added there for another purpose would shake too.
    // The returned function stops the shake when charging ends.
    return startShake(outline.current!.ownerSVGElement!, [...container.current!.querySelectorAll('span')]);
  }, [phase]);

  useEffect(() => {
    if (strength === null) return;
    return shatter(container.current!, {
      strength,
      onReform: () => setPhase('reforming'),
      onDone() {
        setPhase(null);
        // Back to null, so that a later press reaching the same strength still triggers the
        // effect.
        setStrength(null);
      },
    });
  }, [strength]);

  function release(heldMs: number): void {
    // Null means the hold was too short, and the letter goes straight back to idle.
    const reached = shatterStrength(heldMs);
    if (reached !== null) discoverHaptics.medium();
    setStrength(reached);
    setPhase(reached === null ? null : 'shattering');
  }

  function onPointerDown(event: PointerEvent<HTMLElement>): void {
    const target = event.currentTarget;
    // Ignores presses until a running cycle is over, and those outside the circle: at a width of
    // 300 its radius is 117 px.
    if (phase || distance(pointOf(event), centerOf(target)) > PRESS_RADIUS * target.clientWidth) return;
    // Taken at pointer down and not in `onStart`, so any wait before the start counts as holding.
    const pressedAt = performance.now();
    beginPress(event, {
      onStart() {
        discoverHaptics.light();
        setPhase('charging');
      },
      onEnd: () => release(performance.now() - pressedAt),
      onCancel: () => setPhase(null),
    });
  }

  function draw({ context, width, deltaMs }: CanvasFrame): void {
    const path = outline.current;
    if (phase || !path) {
      sparks.current = [];
      return;
    }
    const { start, end, opacity } = letterAt(performance.now());
    // With a path length of 1, these are fractions of the outline. For a start of 0.2 and an end
    // of 0.7, the dash is 0.5 long and shifted by 0.2. The gap of 2 exceeds the path, so no second
    // dash appears.
    path.setAttribute('stroke-dasharray', `${end - start} 2`);
    path.setAttribute('stroke-dashoffset', `${-start}`);
    path.setAttribute('opacity', `${opacity}`);

    if (deltaMs > 0) {
      // Once the end reaches 1 the pen has finished, and the sparks left just burn out.
      if (end < 1) {
        const { tip, heading } = penAt(path, end, width);
        sparks.current = throwTipSparks(sparks.current, tip, heading);
      }
      sparks.current = stepTipSparks(sparks.current);
    }
    drawTipSparks(context, sparks.current);
  }

  return (
    <div
      ref={container}
      className={classNames('dv2-touch dv2-m2', phase)}
      aria-hidden="true"
      onPointerDown={onPointerDown}
    >
      <i className="dv2-m2-orbit" />
      <i className="dv2-m2-orbit dv2-m2-orbit-inner" />
      <svg className="dv2-m2-letter" viewBox={`0 0 ${BOX.width} ${BOX.height}`} aria-hidden="true">
        <path className="dv2-m2-guide" d={LETTER_M} />
        <path ref={outline} className="dv2-m2-outline" d={LETTER_M} pathLength={1} />
      </svg>
      <div className="dv2-m2-labels">
        {DICHOTOMIES.map((pair) => (
          <span key={pair}>{pair}</span>
        ))}
      </div>
      <ShowcaseCanvas extent="area" animate={active} draw={draw} />
    </div>
  );
}
