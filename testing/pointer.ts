/** Dispatches one event of a touch. Returns false if its default was prevented. */
export function touch(
  target: Element,
  type: 'down' | 'move' | 'up' | 'cancel',
  clientX = 0,
  clientY = 0,
  init: PointerEventInit = {},
): boolean {
  const defaults = { pointerId: 7, pointerType: 'touch', bubbles: true, cancelable: true };
  return target.dispatchEvent(new PointerEvent(`pointer${type}`, { ...defaults, clientX, clientY, ...init }));
}
