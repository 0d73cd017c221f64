import { useEffect, useRef } from 'react';
import { distance, midpoint, pointOf } from '@/lib/gestures/geometry';
import { useLatest } from '@/lib/react/useLatest';
import { clampAnalysisZoom } from '@/services/mv/model/song/audioAnalysis';

const WHEEL_ZOOM_PER_PX = 0.003;

function pinchOf({ touches }: TouchEvent) {
  if (touches.length < 2) return null;
  const [first, second] = [pointOf(touches[0]!), pointOf(touches[1]!)];
  return { distance: Math.max(1, distance(first, second)), x: midpoint(first, second).x };
}

/**
 * Zooms a scrolling area by pinching or by the wheel with the control key, and keeps the content under the
 * gesture in place. It uses touch events, because the browser cancels pointer events as soon as it scrolls
 * the area.
 */
export function useTimelineZoom(zoom: number, onZoomChange: (zoom: number) => void) {
  const ref = useRef<HTMLElement>(null);
  const latest = useLatest({ zoom, onZoomChange });

  useEffect(() => {
    const area = ref.current!;
    let start: { distance: number; zoom: number; contentRatio: number } | null = null;
    let frame = 0;
    const offsetOf = (x: number) => x - area.getBoundingClientRect().left;
    const contentRatioAt = (x: number) => (area.scrollLeft + offsetOf(x)) / Math.max(1, area.scrollWidth);

    function zoomTo(wanted: number, contentRatio: number, x: number): void {
      const next = clampAnalysisZoom(wanted);
      if (next === latest.current.zoom) return;
      latest.current.onZoomChange(next);
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => {
        area.scrollLeft = contentRatio * area.scrollWidth - offsetOf(x);
      });
    }

    function restartPinch(event: TouchEvent): void {
      const pinch = pinchOf(event);
      start = pinch && {
        distance: pinch.distance,
        zoom: latest.current.zoom,
        contentRatio: contentRatioAt(pinch.x),
      };
    }

    function followPinch(event: TouchEvent): void {
      const pinch = pinchOf(event);
      if (!start || !pinch) return;
      if (event.cancelable) event.preventDefault();
      zoomTo((start.zoom * pinch.distance) / start.distance, start.contentRatio, pinch.x);
    }

    function followWheel(event: WheelEvent): void {
      if (!event.ctrlKey) return;
      event.preventDefault();
      zoomTo(
        latest.current.zoom * Math.exp(-event.deltaY * WHEEL_ZOOM_PER_PX),
        contentRatioAt(event.clientX),
        event.clientX,
      );
    }

    const listeners = new AbortController();
    const { signal } = listeners;
    for (const type of ['touchstart', 'touchend', 'touchcancel'] as const)
      area.addEventListener(type, restartPinch, { signal, passive: true });
    area.addEventListener('touchmove', followPinch, { signal, passive: false });
    area.addEventListener('wheel', followWheel, { signal, passive: false });
    return () => {
      listeners.abort();
      cancelAnimationFrame(frame);
    };
  }, [latest]);

  return ref;
}
