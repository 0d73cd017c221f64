/*
 * Runs the interactive star map. Sky, camera, gestures and timers are created once per mount and
 * changed in place, so the frame loop reads them without a React render. Pointer, wheel and button
 * input alters the camera or selects a star; the next frame shows the result. Only the selected
 * idx and the card's revision are React state, because they decide what the card displays.
 */
import { useEffect, useReducer, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { createKeptCanvas, KeptCanvas } from '@/lib/canvas/KeptCanvas';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { type Point, relativeTo } from '@/lib/gestures/geometry';
import { isPrimaryPress } from '@/lib/gestures/pointerDrag';
import { useLatest } from '@/lib/react/useLatest';
import { ConceptCard } from './ConceptCard';
import { drawSky } from './drawSky';
import { coast, createCamera, findConceptNodeAt, wheelZoomStep, zoomBy } from './model/camera';
import { getConceptTexts } from './model/concepts';
import { createSkyGestures } from './model/gestures';
import { type ConceptNode, createSky, selectConceptNode, stepGlows } from './model/sky';

/** The stars' clock advances by 0.013 per frame at 60 Hz. */
const CLOCK_PER_MS = (0.013 * 60) / 1000;
const ZOOM_BUTTONS = [
  { glyph: '＋', label: 'zoom_in', step: 0.25 },
  { glyph: '－', label: 'zoom_out', step: -0.25 },
] as const;

/**
 * Made once for the module, so each mount works with the same element. The wheel listener must
 * therefore be removed on unmount, or listeners would pile up.
 */
const canvas = createKeptCanvas({ className: 'star-chain-canvas' });

export function ConceptStarChain() {
  const { t, i18n } = useTranslation('explore');
  const { names } = getConceptTexts(i18n.language);
  const [sky] = useState(createSky);
  const [camera] = useState(createCamera);
  const [timers] = useState(() => new Set<number>());
  const [selected, setSelected] = useState<number | null>(null);
  // A counter that only grows. Its value means nothing by itself; a new one makes the card draw
  // new figures.
  const [revision, reviseCard] = useReducer((count) => count + 1, 0);
  // The gestures are built once and would otherwise keep the `selectAt` of the first render.
  const latestSelectAt = useLatest(selectAt);
  const [gestures] = useState(() => createSkyGestures(camera, (point) => latestSelectAt.current(point)));

  const { ref } = useCanvas({
    maxPixelRatio: 2,
    // Projection and hit testing read the size from the camera. Until it is set, both are 0 and
    // every star falls on the point (0, 0).
    onResize: ({ width, height }) => Object.assign(camera, { width, height }),
    draw({ context, pixelRatio, elapsedMs }) {
      const isTouched = gestures.isTouched();
      // While a pointer drags, the camera moves only with it. A pinch doesn't count as a drag, so
      // the sky goes on turning during one.
      if (!gestures.isDragging()) coast(camera);
      stepGlows(sky, isTouched);
      const time = elapsedMs * CLOCK_PER_MS;
      drawSky({ context, pixelRatio, time, isTouched, names }, sky, camera);
    },
  });

  function selectAt(point: Point): boolean {
    // Gestures report viewport points, while stars are projected relative to the canvas.
    const node = findConceptNodeAt(sky.nodes, camera, relativeTo(canvas, point));
    if (node) select(node);
    return node !== undefined;
  }

  // Shared by hits on the canvas and by the screen-reader buttons, which need no hit test.
  function select(node: ConceptNode): void {
    // The ids are collected so that unmounting can cancel what is still to come.
    selectConceptNode(sky, node, (delayMs, action) => timers.add(window.setTimeout(action, delayMs)));
    setSelected(node.idx);
    // Selecting the same star again leaves `selected` unchanged, which alone would not re-render
    // the card. The new revision does.
    reviseCard();
  }

  useEffect(() => () => timers.forEach(clearTimeout), [timers]);

  useEffect(() => {
    function onWheel(event: WheelEvent): void {
      event.preventDefault();
      zoomBy(camera, wheelZoomStep(event.deltaY));
    }
    // React's own wheel listener is passive, and couldn't keep the page from zooming.
    canvas.addEventListener('wheel', onWheel, { passive: false });
    return () => canvas.removeEventListener('wheel', onWheel);
  }, [camera]);

  return (
    <>
      <KeptCanvas
        canvas={canvas}
        onAttach={ref}
        onPointerDown={(event) => isPrimaryPress(event) && gestures.down(event)}
        onPointerMove={gestures.move}
        onPointerUp={gestures.up}
        onPointerLeave={gestures.cancel}
        onPointerCancel={gestures.cancel}
      />
      <ul>
        {sky.nodes.map((node) => (
          <li key={node.idx}>
            <button type="button" className="sr-only" onClick={() => select(node)}>
              {names[node.idx]}
            </button>
          </li>
        ))}
      </ul>
      <div aria-live="polite">
        {selected !== null && (
          <ConceptCard idx={selected} revision={revision} onClose={() => setSelected(null)} />
        )}
      </div>
      <div className="zoom-controls">
        {ZOOM_BUTTONS.map(({ glyph, label, step }) => (
          <button
            key={label}
            type="button"
            className="zoom-btn"
            aria-label={t(label)}
            onClick={() => {
              // The limits are kept by `zoomBy`: from the initial 1.5, one press of plus gives
              // 1.75.
              zoomBy(camera, step);
              reviseCard();
            }}
          >
            {glyph}
          </button>
        ))}
      </div>
    </>
  );
}
