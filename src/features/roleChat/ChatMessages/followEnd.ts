/** Scroll positions are fractional; heights are rounded. */
const AT_END_WITHIN_PX = 2;

/**
 * Scrolls a list to its end whenever its content changes size: Markdown reaches the page only after the render.
 * When the keyboard or the divider resizes the list itself, a reader further up stays there.
 * Returns a cleanup function.
 */
export function followEnd(list: HTMLElement): () => void {
  const content = list.firstElementChild!;
  let height = list.clientHeight;
  const sizes = new ResizeObserver((changes) => {
    const wasAtEnd = list.scrollTop + height >= list.scrollHeight - AT_END_WITHIN_PX;
    height = list.clientHeight;
    if (wasAtEnd || changes.some(({ target }) => target === content))
      list.scrollTo({ top: list.scrollHeight });
  });
  sizes.observe(list);
  sizes.observe(content);
  return () => sizes.disconnect();
}
