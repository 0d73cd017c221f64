/*
 * Connects the mixer's store to a canvas: state flows from the store into the drawing, and pointer
 * and wheel events flow through the gestures back into the store. Only `playing` is subscribed to
 * for rendering, and it decides what causes a repaint.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { capturePointer } from '@/lib/gestures/capturePointer';
import { isPrimaryPress } from '@/lib/gestures/pointerDrag';
import { watchStore } from '@/lib/state/watchStore';
import type { StemMixer } from '../store/stemMixer';
import { drawMixCanvas } from './drawMixCanvas';
import { createCanvasGestures } from './gestures';

/** Native listeners, since React's wheel listener is passive and can't keep the page from scrolling. */
function listenToGestures(canvas: HTMLCanvasElement, mixer: StemMixer): () => void {
  const gestures = createCanvasGestures(mixer, () => canvas.getBoundingClientRect());
  // One signal is shared by all the listeners, so a single abort removes them together.
  const listening = new AbortController();
  const on = <Type extends keyof HTMLElementEventMap>(
    type: Type,
    listener: (event: HTMLElementEventMap[Type]) => void,
  ) => canvas.addEventListener(type, listener, { signal: listening.signal, passive: false });

  on('pointerdown', (event) => {
    if (!isPrimaryPress(event)) return;
    // With the pointer captured, a drag keeps sending its moves and its release here even when it
    // leaves the canvas. Presses filtered out above never reach `gestures.down`, so their moves
    // are ignored there too.
    capturePointer(canvas, event.pointerId);
    gestures.down(event);
  });
  on('pointermove', gestures.move);
  on('pointerup', gestures.up);
  on('pointercancel', gestures.cancel);
  on('wheel', (event) => {
    event.preventDefault();
    gestures.wheel(event);
  });
  return () => listening.abort();
}

/** Reads the store when it paints, so that brush strokes and the playhead don't render the component. */
export function MixCanvas({ mixer }: { mixer: StemMixer }) {
  const { t } = useTranslation('stemMixer');
  const playing = useStore(mixer.store, (state) => state.playing);
  const { ref, canvas, redraw } = useCanvas({
    animate: playing,
    draw: (frame) =>
      drawMixCanvas(frame, {
        state: mixer.get(),
        playhead: mixer.transport.playhead(),
        editingLabel: (name) => t('editing_track', { name }),
        emptyLabel: t('empty_canvas_tracks'),
      }),
  });

  // During playback the canvas animates by itself, so the store is watched only while it is
  // stopped. The selector wraps the whole state in an array, so any change of state asks for a
  // redraw.
  useEffect(
    () => (playing ? undefined : watchStore(mixer.store, (state) => [state], redraw)),
    [mixer, playing, redraw],
  );
  useEffect(() => (canvas ? listenToGestures(canvas, mixer) : undefined), [canvas, mixer]);

  return <canvas ref={ref} role="img" aria-label={t('editor_title')} />;
}
