/**
 * Scrolls to `top` as soon as the growing content reaches so far, unless the user begins to scroll. Returns a
 * cleanup function.
 */
export function scrollWhenGrown(page: HTMLElement, top: number): () => void {
  const observer = new ResizeObserver(() => {
    page.scrollTop = top;
    if (page.scrollTop >= top - 1) stop();
  });
  const stop = () => {
    observer.disconnect();
    page.removeEventListener('pointerdown', stop);
    page.removeEventListener('wheel', stop);
  };
  if (top > 0) {
    for (const part of page.children) observer.observe(part);
    page.addEventListener('pointerdown', stop);
    page.addEventListener('wheel', stop, { passive: true });
  }
  return stop;
}
