/** Calls back once the window has kept its size for a while. Returns a cleanup function. */
export function onResizeSettled(delayMs: number, callback: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  function restart(): void {
    clearTimeout(timer);
    timer = setTimeout(callback, delayMs);
  }
  window.addEventListener('resize', restart);
  return () => {
    clearTimeout(timer);
    window.removeEventListener('resize', restart);
  };
}
