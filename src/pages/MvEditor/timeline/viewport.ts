/*
 * Connects a scrolling element with the editor's playback and zoom. Vertical wheel movement, arrow
 * keys and one-finger pans end in scrubTo, which scrolls at once and seeks at most once per frame.
 * Pinches, and the wheel with control or command, end in zoomTo, which sets the zoom and scrubs in
 * the next frame. In the other direction, playback calls scrollToPlayhead. The listeners share one
 * abort signal; the timer and the frames aren't tied to it, so the cleanup cancels them
 * separately.
 */
import { capturePointer } from '@/lib/gestures/capturePointer';
import { clamp } from '@/lib/numbers';
import type { Editor } from '../store/editor';
import { createViewportGesture } from './viewportGesture';

const ZOOM = { min: 10, max: 56, wheelStep: 2 };
const SCRUB_END_MS = 120;
const ARROW_KEY_SECONDS: Record<string, number> = { ArrowLeft: -0.5, ArrowRight: 0.5 };

/**
 * Synchronises the timeline's scroll offset with the playhead in both directions: the time at the fixed line
 * is the offset divided by the zoom. Returns a cleanup function.
 */
export function attachViewport(element: HTMLElement, { get, set, playback }: Editor): () => void {
  const lifetime = new AbortController();
  const { signal } = lifetime;
  let scrubTimer: ReturnType<typeof setTimeout> | undefined;
  let seekFrame = 0;
  let zoomFrame = 0;

  function scrollToPlayhead(): void {
    element.scrollLeft = playback.playheadRef.current * get().zoom;
  }

  function scrubTo(offset: number): void {
    element.scrollLeft = offset;
    if (!get().scrubbing) set({ scrubbing: true });
    if (get().playing) playback.stop();
    clearTimeout(scrubTimer);
    scrubTimer = setTimeout(() => set({ scrubbing: false }), SCRUB_END_MS);
    cancelAnimationFrame(seekFrame);
    // Reads the offset back from the element, because the browser limits it to the scroll range: a
    // requested -6 becomes 0, so the seek can't go below zero.
    seekFrame = requestAnimationFrame(() => playback.seekTo(element.scrollLeft / get().zoom, false));
  }

  // Keeps the anchor time at its place on the screen: 7 seconds, 40 pixels right of the line, at
  // zoom 40 need the offset 7 * 40 - 40 = 240, which puts second 6 at the line.
  function zoomTo(value: number, anchorTime: number, anchorFromCenter: number): void {
    const zoom = clamp(Math.round(value), ZOOM.min, ZOOM.max);
    set({ zoom });
    cancelAnimationFrame(zoomFrame);
    // The content has its new width only after the render.
    zoomFrame = requestAnimationFrame(() => scrubTo(anchorTime * zoom - anchorFromCenter));
  }

  const gesture = createViewportGesture({
    offset: () => element.scrollLeft,
    zoom: () => get().zoom,
    fromCenter: (clientX) => clientX - element.getBoundingClientRect().left - element.clientWidth / 2,
    scrubTo,
    zoomTo,
  });

  function onPointerDown(event: PointerEvent): void {
    const target = event.target as Element;
    if (target.closest('[data-own-drag]')) return;
    // If the viewport captured the pointer, the clip below it wouldn't get the click.
    capturePointer(target, event.pointerId);
    gesture.down(event);
  }

  function onWheel(event: WheelEvent): void {
    // Browsers also report a trackpad pinch as a wheel event with ctrlKey set. Only the direction
    // of deltaY counts, so one event changes the zoom by 2 at most.
    if (event.ctrlKey || event.metaKey) {
      event.preventDefault();
      zoomTo(get().zoom - Math.sign(event.deltaY) * ZOOM.wheelStep, get().playhead, 0);
    } else if (Math.abs(event.deltaY) > Math.abs(event.deltaX)) {
      event.preventDefault();
      scrubTo(element.scrollLeft + event.deltaY);
    }
  }

  function onKeyDown({ key }: KeyboardEvent): void {
    const seconds = ARROW_KEY_SECONDS[key];
    if (seconds) scrubTo((playback.playheadRef.current + seconds) * get().zoom);
  }

  /** The browser scrolls to each clip that the Tab key passes, but the playhead stays where it is. */
  function onFocusOut({ relatedTarget }: FocusEvent): void {
    if (!element.contains(relatedTarget as Node | null)) scrollToPlayhead();
  }

  function onClick(event: MouseEvent): void {
    // A click made by the keyboard has detail 0. It must pass even if the last pointer gesture was
    // a pan, whose flag stays set until the next press.
    const isByPointer = event.detail > 0;
    if (isByPointer && gesture.hasPanned()) event.stopPropagation();
  }

  element.addEventListener('pointerdown', onPointerDown, { signal });
  element.addEventListener('pointermove', gesture.move, { signal });
  // On window, so that a release outside the viewport still ends the gesture.
  window.addEventListener('pointerup', gesture.up, { signal });
  window.addEventListener('pointercancel', gesture.up, { signal });
  // A passive listener couldn't call preventDefault, and the page would zoom or scroll too.
  element.addEventListener('wheel', onWheel, { signal, passive: false });
  // In the capture phase the click is stopped before it reaches a clip or cue button.
  element.addEventListener('click', onClick, { signal, capture: true });
  element.addEventListener('keydown', onKeyDown, { signal });
  element.addEventListener('focusout', onFocusOut, { signal });
  scrollToPlayhead();
  const stopFollowing = playback.onScrollToPlayhead(scrollToPlayhead);

  return () => {
    lifetime.abort();
    stopFollowing();
    clearTimeout(scrubTimer);
    cancelAnimationFrame(seekFrame);
    cancelAnimationFrame(zoomFrame);
  };
}
