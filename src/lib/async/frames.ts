/** Runs the callback once the current layout has been painted. Returns a function that cancels it. */
export function afterTwoFrames(callback: () => void): () => void {
  let frame = requestAnimationFrame(() => {
    frame = requestAnimationFrame(callback);
  });
  return () => cancelAnimationFrame(frame);
}

/** Runs the callback on every animation frame. Returns a cleanup function. */
export function everyFrame(callback: () => void): () => void {
  let frame = requestAnimationFrame(function step() {
    frame = requestAnimationFrame(step);
    callback();
  });
  return () => cancelAnimationFrame(frame);
}
