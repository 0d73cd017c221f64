/** The element keeps hearing a pointer that leaves it. One that has just gone can't be held. */
export function capturePointer(element: Element, pointerId: number): void {
  try {
    element.setPointerCapture(pointerId);
  } catch {}
}
