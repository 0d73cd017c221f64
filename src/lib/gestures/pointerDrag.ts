import { capturePointer, releasePointer } from './capturePointer';
import { atOnce, type Drag, type DragIntent } from './dragIntent';
import { swallowNextClick } from './swallowClick';

/** A native or a React pointer event. */
export type Press = Pick<
  PointerEvent,
  'pointerId' | 'pointerType' | 'button' | 'clientX' | 'clientY' | 'currentTarget'
>;

export interface DragOptions {
  /**
   * Decides when the press becomes a drag. By default that is at once, or after the long press if
   * `longPressMs` is set.
   */
  intent?: DragIntent;
  /** Holding this long starts the drag, unless the intent has decided before. */
  longPressMs?: number;
  /** Reports at most one move per animation frame. The last move is always reported before the end. */
  perFrame?: boolean;
  /** Whether the click after a drag is swallowed; true by default. */
  swallowClick?: boolean;
  onStart?(drag: Drag, cause: 'move' | 'longPress'): void;
  onMove?(drag: Drag): void;
  /** The drag was released. */
  onEnd?(drag: Drag): void;
  /** The drag was cancelled by the browser or by the caller. */
  onCancel?(drag: Drag): void;
  /** Released before it became a drag. */
  onTap?(drag: Drag): void;
  /** Always called last, however the gesture ended and whether or not it became a drag. */
  onFinish?(): void;
}

export const isPrimaryPress = ({ pointerType, button }: Press): boolean =>
  pointerType !== 'mouse' || button === 0;

/** Follows one pointer from its press to its release. Returns a function that cancels the gesture. */
export function trackDrag(press: Press, options: DragOptions): () => void {
  const { pointerId, pointerType, clientX: startX, clientY: startY } = press;
  const { longPressMs, perFrame = false, swallowClick = true } = options;
  const intent = options.intent ?? (longPressMs === undefined ? atOnce : () => 'wait');
  const element = press.currentTarget instanceof Element ? press.currentTarget : null;
  const listening = new AbortController();

  const dragAt = (x: number, y: number): Drag => ({ x, y, dx: x - startX, dy: y - startY, pointerType });
  let drag = dragAt(startX, startY);
  let isDragging = false;
  let frame = 0;
  const longPress = longPressMs === undefined ? undefined : setTimeout(() => start('longPress'), longPressMs);

  function start(cause: 'move' | 'longPress'): void {
    clearTimeout(longPress);
    isDragging = true;
    // Not captured at the press already, because the click would then miss the buttons inside the element.
    if (element) capturePointer(element, pointerId);
    options.onStart?.(drag, cause);
  }

  function decide(): void {
    const decision = intent(drag);
    if (decision === 'start') start('move');
    else if (decision === 'abort') finish();
  }

  function reportMove(): void {
    frame = 0;
    options.onMove?.(drag);
  }

  function finish(report?: (drag: Drag) => void): void {
    if (listening.signal.aborted) return;
    listening.abort();
    clearTimeout(longPress);
    cancelAnimationFrame(frame);
    if (element && isDragging) releasePointer(element, pointerId);
    if (frame) reportMove();
    report?.(drag);
    options.onFinish?.();
  }

  const cancel = () => finish(isDragging ? options.onCancel : undefined);

  function move(event: PointerEvent): void {
    drag = dragAt(event.clientX, event.clientY);
    if (!isDragging) decide();
    if (!isDragging || listening.signal.aborted) return;
    event.preventDefault();
    if (perFrame) frame ||= requestAnimationFrame(reportMove);
    else reportMove();
  }

  function release(event: PointerEvent): void {
    drag = dragAt(event.clientX, event.clientY);
    if (isDragging && swallowClick) swallowNextClick();
    finish(isDragging ? options.onEnd : options.onTap);
  }

  // In the capture phase, so that a child that stops its events can't leave the gesture hanging.
  const listenerOptions = { capture: true, passive: false, signal: listening.signal };
  const listen = (type: 'pointermove' | 'pointerup' | 'pointercancel', handle: typeof move) =>
    window.addEventListener(type, (event) => event.pointerId === pointerId && handle(event), listenerOptions);
  listen('pointermove', move);
  listen('pointerup', release);
  listen('pointercancel', cancel);

  if (longPressMs !== undefined) {
    // Otherwise a long press would open the context menu, or the drag would scroll the page.
    const keepFromBrowser = (event: Event) => {
      if (event.cancelable && (isDragging || event.type === 'contextmenu')) event.preventDefault();
    };
    window.addEventListener('contextmenu', keepFromBrowser, listenerOptions);
    window.addEventListener('touchmove', keepFromBrowser, listenerOptions);
  }

  decide();
  return cancel;
}
