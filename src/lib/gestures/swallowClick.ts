/** The click that ends a gesture comes within this time, if it comes at all. */
const CLICK_DELAY_MS = 200;

/** Keeps the click that follows a drag from acting as a tap. A new press is a new gesture and clicks as usual. */
export function swallowNextClick(): void {
  const listening = new AbortController();
  const timer = setTimeout(stop, CLICK_DELAY_MS);
  function stop(): void {
    clearTimeout(timer);
    listening.abort();
  }
  function swallow(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    stop();
  }
  const options = { capture: true, signal: listening.signal };
  window.addEventListener('click', swallow, options);
  window.addEventListener('pointerdown', stop, options);
}

/** For a press that only dismisses something: the element under it gets no click. */
export function swallowPress(press: PointerEvent): void {
  // This also prevents the mouse events that would follow, so the focus doesn't move.
  press.preventDefault();
  press.stopPropagation();
  const pressing = new AbortController();
  function end({ type }: Event): void {
    pressing.abort();
    if (type === 'pointerup') swallowNextClick();
  }
  for (const type of ['pointerup', 'pointercancel', 'pointerdown'])
    window.addEventListener(type, end, { capture: true, signal: pressing.signal });
}
