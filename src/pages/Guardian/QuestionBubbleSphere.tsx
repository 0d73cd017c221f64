/*
 * Shows questions as buttons on a sphere that turns by itself and can be dragged. A single motion
 * object links the two halves: the drag handler writes velocities into it, and the frame loop
 * advances it and places the tags. Both change it in place, outside React's state, so a turning
 * sphere causes no renders. New items rebuild the tags and the loop but keep the motion.
 */
import { type PointerEvent, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { startCanvasLoop } from '@/lib/canvas/canvasLoop';
import { beyond } from '@/lib/gestures/dragIntent';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { clamp } from '@/lib/numbers';
import {
  advance,
  fibonacciSpherePoints,
  initialMotion,
  project,
  RADIUS_PX,
  type SphereMotion,
  tagFontSizePx,
} from './sphere';

const TAP_WITHIN_PX = 6;
const DRAG_RAD_PER_WIDTH = 2.5;
const DEFAULT_WIDTH_PX = 380;
const EDGE_GAP_PX = 12;

/** Moves the sphere's tags frame by frame, without layout work; returns a cleanup function. */
function spinTags(sphere: HTMLElement, motion: SphereMotion): () => void {
  // Points and tags are paired by index, so the sphere's children must all be buttons.
  const points = fibonacciSpherePoints(sphere.children.length);
  const tags = [...sphere.querySelectorAll('button')].map((element, index) => ({
    element,
    point: points[index]!,
    reach: 1,
  }));

  // A long tag swings less far sideways, so that the screen's edge never cuts it.
  function measure(): void {
    for (const tag of tags) {
      // In a sphere 380 px wide, a tag of 180 px has (380 - 180) / 2 - 12 = 88 px of room, which
      // gives a reach of 88 / 110 = 0.8. A tag too wide for the sphere gets 0 and stays on the
      // centre line.
      const roomPx = (sphere.clientWidth - tag.element.offsetWidth) / 2 - EDGE_GAP_PX;
      tag.reach = clamp(roomPx / RADIUS_PX, 0, 1);
    }
  }

  function place(): void {
    for (const { element, point, reach } of tags) {
      const { x, y, z, depth, scale, opacity } = project(point, motion);
      // The percentages refer to the tag's own size and centre it on its point. Reach narrows x
      // alone, so height and depth stay true to the sphere.
      element.style.transform = `translate(-50%, -50%) translate3d(${x * reach}px, ${y}px, ${z}px) scale(${scale.toFixed(3)})`;
      element.style.opacity = opacity.toFixed(3);
      element.style.zIndex = String(Math.round(100 * depth));
    }
  }

  // The tags are observed as well as the sphere, since a change of text or font size alters their
  // reach too.
  const sizes = new ResizeObserver(measure);
  for (const element of [sphere, ...sphere.children]) sizes.observe(element);
  // Measuring comes first because placing uses the reach. Both run in the layout effect, so the
  // tags are in position before the first paint.
  measure();
  place();
  const stopLoop = startCanvasLoop({
    draw() {
      advance(motion);
      place();
    },
  });
  return () => {
    stopLoop();
    sizes.disconnect();
  };
}

export function QuestionBubbleSphere({
  items,
  onSelect,
}: {
  items: string[];
  onSelect: (text: string) => void;
}) {
  const { i18n } = useTranslation();
  const sphere = useRef<HTMLDivElement>(null);
  const drag = usePointerDrag();
  const [motion] = useState(initialMotion);

  // biome-ignore lint/correctness/useExhaustiveDependencies: other items are other elements.
  useLayoutEffect(() => spinTags(sphere.current!, motion), [items, motion]);

  function hold(press: PointerEvent): void {
    // A drag across the full width amounts to 2.5 radians. At 380 px, a move of 10 px gives about
    // 0.066. The default stands in for a width of 0, which would make the division infinite.
    const radPerPx = DRAG_RAD_PER_WIDTH / (press.currentTarget.clientWidth || DEFAULT_WIDTH_PX);
    let last = { x: press.clientX, y: press.clientY };
    const hasBegun = drag.begin(press, {
      intent: beyond(TAP_WITHIN_PX),
      onMove({ x, y }) {
        motion.vy = (x - last.x) * radPerPx;
        // The difference is reversed so that the front of the sphere follows the finger: a move
        // downwards gives a negative tilt, which carries points with positive z down.
        motion.vx = (last.y - y) * radPerPx;
        last = { x, y };
      },
      onFinish() {
        motion.isHeld = false;
      },
    });
    // Standing still also keeps the pressed tag under the finger until its click.
    if (hasBegun) Object.assign(motion, { isHeld: true, vx: 0, vy: 0 });
  }

  return (
    <div ref={sphere} className="question-sphere" onPointerDown={hold}>
      {items.map((text) => (
        <button
          key={text}
          type="button"
          style={{ fontSize: tagFontSizePx(text, i18n.language) }}
          onClick={() => onSelect(text)}
        >
          {text}
        </button>
      ))}
    </div>
  );
}
